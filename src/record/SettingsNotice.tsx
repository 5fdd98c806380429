import { StyleSheet, View } from 'react-native';
import { WORDS } from '@/core/text/words';
import { links } from '@/platform/links';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { Notice } from '@/ui/Notice';

/** What only the user can put right, and the way to where it is done. */
export function SettingsNotice({ text }: { text: string }) {
  const say = useText();
  return (
    <View style={styles.box}>
      <Notice icon="warning-outline" text={text} announced />
      <Btn label={say(WORDS.openSettings)} icon="settings-outline" kind="ghost" onPress={() => links.openAppSettings().catch(() => {})} />
    </View>
  );
}

const styles = StyleSheet.create({ box: { gap: 10 } });
