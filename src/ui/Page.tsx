import { type ReactNode, type Ref, useState } from 'react';
import { Keyboard, KeyboardAvoidingView, RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { Bg } from './Bg';
import { useCoveredBelow } from './ClosableModal';
import { C, SPACE } from './tokens';

type PageProps = {
  header: ReactNode;
  children: ReactNode;
  scroller?: Ref<ScrollView>;
  /** What pulling the page down asks for again. */
  refresh?: () => Promise<unknown>;
  testID?: string;
};

/**
 * A screen that is one long column: its header scrolls away with the cards, which leaves them the room. The keyboard lies over the
 * window without making it smaller, so the column gives way to it.
 */
export function Page({ header, children, scroller, refresh, testID }: PageProps) {
  const [pulled, setPulled] = useState(false);
  const coveredBelow = useCoveredBelow();

  async function onRefresh() {
    setPulled(true);
    await refresh?.().catch(() => {});
    setPulled(false);
  }

  return (
    <KeyboardAvoidingView behavior="padding" testID={testID} style={styles.screen}>
      <Bg />
      <ScrollView
        ref={scroller}
        refreshControl={
          refresh && (
            <RefreshControl refreshing={pulled} onRefresh={onRefresh} colors={[C.accent]} progressBackgroundColor={C.surfaceSolid} />
          )
        }
        keyboardShouldPersistTaps="handled"
        onScrollBeginDrag={Keyboard.dismiss}
        contentContainerStyle={[styles.column, { paddingBottom: 32 + coveredBelow }]}
      >
        <View style={styles.header}>{header}</View>
        {children}
      </ScrollView>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  column: { gap: SPACE.gap, paddingHorizontal: SPACE.side },
  /** It brings its own space at the sides and below. */
  header: { marginHorizontal: -SPACE.side, marginBottom: -SPACE.gap },
});
