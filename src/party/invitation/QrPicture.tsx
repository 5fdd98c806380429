import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { SvgXml } from 'react-native-svg';
import { qrMatrix } from '@/platform/qrCode';
import { R } from '@/ui/tokens';
import { buddyQrSvg } from './qrCode';

const SIDE_DP = 232;

/** A link as a QR code, for another phone to read. */
export function QrPicture({ link, label, testID }: { link: string; label: string; testID?: string }) {
  const drawing = useMemo(() => buddyQrSvg(qrMatrix(link)), [link]);
  return (
    <View role="img" aria-label={label} testID={testID} style={styles.ground}>
      <SvgXml xml={drawing} width="100%" height="100%" />
    </View>
  );
}

const styles = StyleSheet.create({
  ground: {
    alignSelf: 'center',
    width: SIDE_DP,
    maxWidth: '100%',
    aspectRatio: 1,
    borderRadius: R.sm,
    overflow: 'hidden',
    backgroundColor: '#fff',
  },
});
