import { StyleSheet, Text, View } from 'react-native';
import type { ValueStore } from '@/core/store';
import { useStore } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { type LabelRoom, type ProjectedLabels, placeLabels } from './labels';

type RouteLabelsProps = { labels: ValueStore<ProjectedLabels>; selected: number | null; room: LabelRoom };

/** The routes' names. They follow each picture, so that nothing else on the screen is drawn with them. */
export const RouteLabels = ({ labels, selected, room }: RouteLabelsProps) =>
  placeLabels(useStore(labels), selected, room).map(({ name, left, top }, i) => (
    <View
      // Not by what moves: a name keeps its view while the mountain turns.
      key={i}
      aria-hidden
      pointerEvents="none"
      style={[styles.label, { transform: [{ translateX: left }, { translateY: top }] }]}
    >
      <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.name}>
        {name}
      </Text>
    </View>
  ));

const styles = StyleSheet.create({
  label: { position: 'absolute', left: 0, top: 0, width: 130, alignItems: 'center' },
  name: {
    maxWidth: '100%',
    paddingHorizontal: 7,
    borderRadius: 6,
    overflow: 'hidden',
    backgroundColor: 'rgba(11,17,25,.62)',
    fontSize: 11,
    lineHeight: 18,
    fontWeight: '700',
    color: C.ink,
  },
});
