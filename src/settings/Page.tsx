import type { ReactNode, Ref } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { Bg } from '@/ui/Bg';
import { C, SPACE } from '@/ui/tokens';

type PageProps = { header: ReactNode; children: ReactNode; scroller?: Ref<ScrollView>; testID?: string };

/** A screen that is one long column: its header scrolls away with the cards, which leaves them the room. */
export function Page({ header, children, scroller, testID }: PageProps) {
  return (
    <View testID={testID} style={styles.screen}>
      <Bg />
      <ScrollView ref={scroller} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        {header}
        <View style={styles.column}>{children}</View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  content: { paddingBottom: 32 },
  column: { gap: SPACE.gap, paddingHorizontal: SPACE.side },
});
