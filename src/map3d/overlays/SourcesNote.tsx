import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { WORDS } from '@/core/text/words';
import { MAP_CREDIT_GROUND, MAP_SURFACE } from '@/map/chrome/chromeLayout';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { readerFocus } from '@/ui/screenReader';
import { C, R, SPACE } from '@/ui/tokens';
import { SOURCES } from '../copy';
import { creditLine, type ShownSources, type SourceRow, sourceRows } from './sources';

/** The data behind the picture, for whoever draws it. */
export type SourcesCardContent = { title: string; closeLabel: string; rows: SourceRow[]; onClose: () => void };

export type SourcesNoteProps = {
  shown: ShownSources;
  /** Draws the card; told null when it closes. Without a host it is drawn here. */
  host?: (content: SourcesCardContent | null) => void;
};

/** Whom the picture is owed to. A press tells more. */
export function SourcesNote({ shown, host }: SourcesNoteProps) {
  const say = useText();
  const [open, setOpen] = useState(false);
  const rows = sourceRows(shown, say);
  const content = { title: say(SOURCES.title), closeLabel: say(WORDS.close), rows, onClose: () => setOpen(false) };
  // biome-ignore lint/correctness/useExhaustiveDependencies: the host hears of a change only when the card says something else
  useEffect(() => host?.(open ? content : null), [host, open, JSON.stringify(content)]);
  useEffect(() => () => host?.(null), [host]);

  return (
    <>
      <PressScale
        testID="map-sources"
        onPress={() => setOpen(!open)}
        accessibilityLabel={say(SOURCES.title)}
        accessibilityState={{ expanded: open }}
        hitSlop={{ top: 20 }}
        style={styles.line}
      >
        <Text numberOfLines={1} maxFontSizeMultiplier={1.2} style={styles.credit}>
          {creditLine(shown) || say(SOURCES.title)}
        </Text>
      </PressScale>
      {open && !host && <SourcesCard {...content} />}
    </>
  );
}

export function SourcesCard({ title, closeLabel, rows, onClose }: SourcesCardContent) {
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text ref={readerFocus} accessibilityRole="header" style={styles.title}>
          {title}
        </Text>
        <PressScale testID="map-sources-close" onPress={onClose} accessibilityLabel={closeLabel} hitSlop={10} style={styles.close}>
          <Icon name="close" size={18} color={C.mut} />
        </PressScale>
      </View>
      {rows.map(({ k, v }) => (
        <View key={k} style={styles.row}>
          <Text style={[styles.text, styles.key]}>{k}</Text>
          <Text style={[styles.text, styles.value]}>{v}</Text>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  line: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 10,
    paddingTop: 3,
    paddingBottom: 4,
    backgroundColor: MAP_CREDIT_GROUND,
  },
  credit: { fontSize: 10.5, lineHeight: 14, color: C.ink },
  card: {
    position: 'absolute',
    left: SPACE.side,
    right: SPACE.side,
    bottom: 24,
    gap: 6,
    paddingLeft: 14,
    paddingBottom: 12,
    borderRadius: R.md,
    ...MAP_SURFACE,
    backgroundColor: C.surfaceSolid,
  },
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, fontSize: 14.5, lineHeight: 20, fontWeight: '700', color: C.ink },
  close: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  row: { flexDirection: 'row', gap: 10, paddingRight: 14 },
  text: { fontSize: 12.5, lineHeight: 17 },
  key: { width: 64, color: C.mut },
  value: { flex: 1, color: C.body },
});
