import { Image, StyleSheet, Text, View } from 'react-native';
import brandMark from '../../assets/brand-mark.png';
import { Icon, type IconName } from './Icon';
import { C } from './tokens';
import { TYPE } from './type';

/** What stands where there is nothing to show. */
export function Empty({ icon, title, note }: { icon?: IconName; title: string; note?: string }) {
  return (
    <View style={styles.block}>
      <Image aria-hidden source={brandMark} style={styles.mark} />
      {icon && <Icon name={icon} size={22} color={C.faint} />}
      <Text style={[TYPE.heading, styles.centred]}>{title}</Text>
      {note ? <Text style={[TYPE.note, styles.centred]}>{note}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 8, paddingVertical: 64, paddingHorizontal: 28 },
  mark: { position: 'absolute', top: 4, width: 190, height: 190, opacity: 0.05 },
  centred: { textAlign: 'center' },
});
