import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { DANGER } from '@/core/ratings';
import { type ElevationBand, emptyRose, ROSE_BANDS, ROSE_SECTORS } from '@/core/rose';
import { T4 } from '@/core/text/text';
import { BAND_NAME, UI } from '@/core/text/ui';
import { useDanger, useRose, useSelectedArea, useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { QuietLink } from '@/ui/QuietLink';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { LevelButtons } from './LevelButtons';

/** In metres. */
const BAND_HEIGHTS: Readonly<Record<ElevationBand, string>> = { alpine: '≥1100', treeline: '700–1100', forest: '<700' };

const NO_LEVEL = T4('未入力', 'no level', '未填入', '未填入');

/** Where the user copies the rose of the day's bulletin for the selected peak: a level is chosen, then painted on the grid. */
export function RoseInput() {
  const say = useText();
  const { id } = useSelectedArea();
  const [danger] = useDanger(id);
  const [entered, setRose] = useRose(id);
  const [picked, setPicked] = useState(0);
  const brush = picked || danger;
  const rose = entered ?? emptyRose();

  function paint(band: ElevationBand, sector: number) {
    const levels = ROSE_SECTORS.map((_, i) => rose[band][i] ?? 0);
    levels[sector] = levels[sector] === brush ? 0 : brush;
    setRose({ ...rose, [band]: levels });
  }

  return (
    <View style={styles.block}>
      <Text style={TYPE.label}>{say(UI.paintDanger)}</Text>
      <LevelButtons testID="rose-brush" level={brush} onPress={setPicked} opacity={0.5} />
      {brush === 0 && <Text style={TYPE.note}>{say(UI.roseBrushPrompt)}</Text>}
      <View aria-hidden style={styles.row}>
        {ROSE_SECTORS.map((sector) => (
          <Text key={sector} maxFontSizeMultiplier={1.3} style={[TYPE.foot, styles.sector]}>
            {sector}
          </Text>
        ))}
      </View>
      {ROSE_BANDS.map((band) => (
        <View key={band} style={styles.band}>
          <Text style={TYPE.note}>
            <Text style={styles.bandName}>{say(BAND_NAME[band])}</Text> {BAND_HEIGHTS[band]}
          </Text>
          <View style={styles.row}>
            {ROSE_SECTORS.map((sector, i) => (
              <Cell
                key={sector}
                testID={`rose-${band}-${sector}`}
                name={`${say(BAND_NAME[band])} ${sector}`}
                level={rose[band][i] ?? 0}
                disabled={brush === 0}
                onPress={() => paint(band, i)}
              />
            ))}
          </View>
        </View>
      ))}
      <QuietLink label={say(UI.clearRose)} onPress={() => setRose(null)} />
    </View>
  );
}

type CellProps = { name: string; level: number; disabled: boolean; onPress: () => void; testID: string };

function Cell({ name, level, disabled, onPress, testID }: CellProps) {
  const say = useText();
  const danger = DANGER[level];
  return (
    <View style={[styles.slot, disabled && styles.inactive]}>
      <PressScale
        testID={testID}
        disabled={disabled}
        onPress={onPress}
        accessibilityLabel={`${name}: ${danger ? `${level} ${say(danger.label)}` : say(NO_LEVEL)}`}
        style={[styles.cell, danger && { backgroundColor: danger.color, borderColor: danger.color }]}
      >
        {danger && (
          <Text maxFontSizeMultiplier={1.3} style={[styles.digit, { color: danger.ink }]}>
            {level}
          </Text>
        )}
      </PressScale>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 8 },
  row: { flexDirection: 'row', gap: 3 },
  sector: { flex: 1, textAlign: 'center', fontWeight: '700' },
  band: { gap: 4 },
  bandName: { fontWeight: '700', color: C.body },
  slot: { flex: 1 },
  inactive: { opacity: 0.4 },
  cell: {
    height: 46,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.sm,
  },
  digit: { fontSize: 16, lineHeight: 21, fontWeight: '800' },
});
