import { useMemo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { compass8 } from '@/conditions/wind';
import type { RoseGrid } from '@/core/rose';
import { type BakedRun, computeSegs, type RouteSection, routeSections, sectionSlopeBand } from '@/core/route';
import { BAND_NAME } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { MAP_FAB_GAP, MAP_FAB_SIZE, MAP_RIGHT_COLUMN_RIGHT, MAP_ROUTE_SHEET_LINE_H, MAP_SURFACE } from '@/map/chrome/chromeLayout';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { ScrolledRows } from '@/ui/ScrolledRows';
import { C, R, SPACE } from '@/ui/tokens';
import { FLAGGED_SECTION } from '../copy';

/** A drag of this length opens or closes the sheet, in dp. */
const DRAG_DP = 20;

type RouteSheetProps = {
  run: BakedRun;
  /** Of the terrain, in metres. */
  lowestM: number;
  danger: number;
  rose: RoseGrid | null;
  note: string | null;
  /** From the bottom of the map, and how tall the sections may get; in dp. */
  bottom: number;
  mostHeight: number;
  /** The open sheet leaves the buttons at the right free. */
  besideColumn: boolean;
  onSection: (section: RouteSection) => void;
  /** Told the height of the sheet, open or closed, in dp. */
  onHeight: (height: number) => void;
  onClose: () => void;
};

/** The selected route: its name, and on demand its slopes, to each of which the camera flies. */
export function RouteSheet({
  run,
  lowestM,
  danger,
  rose,
  note,
  bottom,
  mostHeight,
  besideColumn,
  onSection,
  onHeight,
  onClose,
}: RouteSheetProps) {
  const say = useText();
  const [open, setOpen] = useState(false);
  const sections = useMemo(
    () => routeSections(computeSegs(run.points, lowestM, run.pSlope, run.pAspect), danger, rose, null),
    [run, lowestM, danger, rose],
  );
  function show(section: RouteSection) {
    onSection(section);
    // The section comes to lie in the middle of the map, which the sheet covers here.
    if (besideColumn) setOpen(false);
  }
  const drag = useMemo(
    () =>
      Gesture.Pan()
        .activeOffsetY([-12, 12])
        .failOffsetX([-16, 16])
        .onEnd(({ translationY }) => {
          if (Math.abs(translationY) > DRAG_DP) setOpen(translationY < 0);
        }),
    [],
  );

  return (
    <View
      testID="map-route-sheet"
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
      style={[styles.sheet, { bottom }, open && besideColumn && styles.beside]}
    >
      <GestureDetector gesture={drag}>
        <View style={styles.head}>
          <PressScale
            onPress={() => setOpen(!open)}
            accessibilityLabel={run.name}
            accessibilityState={{ expanded: open }}
            style={styles.title}
          >
            <Icon name={open ? 'chevron-down' : 'chevron-up'} size={18} />
            <Text numberOfLines={1} style={styles.name}>
              {run.name}
            </Text>
          </PressScale>
          <PressScale onPress={onClose} accessibilityLabel={say(WORDS.close)} hitSlop={10} style={styles.close}>
            <Icon name="close" size={18} color={C.mut} />
          </PressScale>
        </View>
      </GestureDetector>
      {open && (
        <ScrolledRows maxHeight={mostHeight} halfRow={MAP_ROUTE_SHEET_LINE_H / 2}>
          {note && <Text style={styles.note}>{note}</Text>}
          {sections.map((section, i) => (
            <PressScale key={section.i0} onPress={() => show(section)} style={styles.section}>
              <View style={[styles.swatch, { backgroundColor: sectionSlopeBand(section).hex }]} />
              <Text style={styles.text}>
                {`${i + 1}. ${Math.round(section.maxSlope)}° ${compass8(section.aspectDeg)} · ${say(BAND_NAME[section.band])}`}
              </Text>
              {section.roseHit && <Icon name="compass-outline" size={16} color={C.warn} label={say(FLAGGED_SECTION)} />}
              <Icon name="airplane-outline" size={16} />
            </PressScale>
          ))}
        </ScrolledRows>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  sheet: {
    position: 'absolute',
    left: SPACE.side,
    right: SPACE.side,
    borderRadius: R.md,
    overflow: 'hidden',
    ...MAP_SURFACE,
    backgroundColor: C.surfaceSolid,
  },
  beside: { right: MAP_RIGHT_COLUMN_RIGHT + MAP_FAB_SIZE + MAP_FAB_GAP },
  head: { flexDirection: 'row', alignItems: 'center', minHeight: MAP_ROUTE_SHEET_LINE_H },
  title: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: MAP_ROUTE_SHEET_LINE_H, paddingLeft: 14 },
  name: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '700', color: C.ink },
  close: { width: MAP_ROUTE_SHEET_LINE_H, height: MAP_ROUTE_SHEET_LINE_H, alignItems: 'center', justifyContent: 'center' },
  note: { paddingHorizontal: 14, paddingBottom: 6, fontSize: 13, lineHeight: 18, color: C.warn },
  section: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: MAP_ROUTE_SHEET_LINE_H, paddingHorizontal: 14 },
  swatch: { width: 10, height: 10, borderRadius: 3 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, color: C.body },
});
