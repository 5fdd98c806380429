import type { ReactNode, Ref } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { C, R, SPACE } from '@/ui/tokens';

type PanelProps = { children: ReactNode; controls?: ReactNode; scroller?: Ref<ScrollView> };

/** What `controls` holds stays in its place under the thumb; everything else scrolls above it when it is too high. */
export function Panel({ children, controls, scroller }: PanelProps) {
  return (
    <View style={styles.panel}>
      <ScrollView ref={scroller} persistentScrollbar style={styles.scroll} contentContainerStyle={styles.content}>
        {children}
      </ScrollView>
      {controls && <View style={styles.controls}>{controls}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {
    flexShrink: 1,
    // What is behind it shows at its corners.
    marginTop: -R.lg,
    borderTopWidth: 1,
    borderTopColor: C.edgeStrong,
    borderTopLeftRadius: R.lg,
    borderTopRightRadius: R.lg,
    backgroundColor: C.surfaceSolid,
  },
  scroll: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 8, paddingHorizontal: SPACE.side, paddingTop: 12, paddingBottom: 8 },
  controls: {
    gap: 10,
    paddingHorizontal: SPACE.side,
    paddingVertical: 10,
    // What goes on behind them does not look cut off.
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: C.edgeStrong,
  },
});
