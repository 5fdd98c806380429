import { StyleSheet, View } from 'react-native';
import { unreadableNews } from '@/core/storedData';
import { CloseButton } from '@/ui/CloseButton';
import { useStored, useText } from '@/ui/hooks';
import { Notice } from '@/ui/Notice';
import { C } from '@/ui/tokens';
import { SHELL } from './copy';

/** Says once that something the phone kept could not be read, and stays until the user has seen it. */
export function UnreadableNotice() {
  const say = useText();
  const [isNews, setNews] = useStored(unreadableNews);
  if (!isNews) return null;
  return (
    <View style={styles.notice}>
      <View style={styles.text}>
        <Notice icon="document-text-outline" text={say(SHELL.unreadable)} color={C.body} announced />
      </View>
      <CloseButton onPress={() => setNews(false)} testID="unreadable-close" />
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: C.hairline,
  },
  text: { flex: 1 },
});
