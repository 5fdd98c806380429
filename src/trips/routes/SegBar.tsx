import { StyleSheet, Text, View } from 'react-native';
import type { RoseGrid } from '@/core/rose';
import { type RouteSegment, routeHitsRose, routeSections, sectionSlopeBand } from '@/core/route';
import { UI } from '@/core/text/ui';
import { useText } from '@/ui/hooks';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** The route's slopes from its start to its end, with a dot above each steep segment that the rose flags. */
export function SegBar({ segs, rose }: { segs: readonly RouteSegment[]; rose: RoseGrid | null }) {
  const say = useText();
  if (segs.length === 0) return null;
  const marked = segs.flatMap((segment, i) => (routeHitsRose([segment], rose).hit ? [i] : []));
  return (
    <View>
      {marked.length > 0 && (
        <View style={styles.marks}>
          {marked.map((i) => (
            <View key={i} style={[styles.mark, { left: `${((i + 0.5) / segs.length) * 100}%` }]} />
          ))}
        </View>
      )}
      <View style={styles.bar}>
        {routeSections(segs, 0, rose, null).map((section) => (
          <View key={section.i0} style={{ flex: section.count, backgroundColor: sectionSlopeBand(section).hex }} />
        ))}
      </View>
      <Text style={TYPE.foot}>{say(UI.segHint)}</Text>
    </View>
  );
}

const MARK_PX = 6;

const styles = StyleSheet.create({
  marks: { height: MARK_PX, marginBottom: 3 },
  mark: {
    position: 'absolute',
    width: MARK_PX,
    height: MARK_PX,
    marginLeft: -MARK_PX / 2,
    borderRadius: MARK_PX,
    backgroundColor: C.danger,
  },
  bar: { flexDirection: 'row', height: 9, marginBottom: 5, overflow: 'hidden', borderRadius: R.pill },
});
