import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Card, CardHead } from '@/ui/Card';
import { C } from '@/ui/tokens';
import { PROBE_TEXT } from './copy';
import { type ProbeRecord, type ProbeRow, probeFigure } from './memProbe';

const HEADS = ['輪', 'Alloc', 'Δ', 'PSS', 'Gfx', 'JVM', '可用', 'geoms', 'texs', 'progs', 'roots', 'frame'];
/** More than this a cycle is worth a look. */
const MUCH_MB = 3;

type Cell = { text: string | number; warns?: boolean };

const cellsOf = ({ n, allocMb, deltaMb, pssMb, gfxMb, jvmMb, availMb, geoms, texs, progs, roots, frame }: ProbeRow): Cell[] => [
  { text: n },
  { text: probeFigure(allocMb) },
  { text: `${deltaMb !== null && deltaMb >= 0 ? '+' : ''}${probeFigure(deltaMb)}`, warns: (deltaMb ?? 0) > MUCH_MB },
  { text: probeFigure(pssMb) },
  { text: probeFigure(gfxMb), warns: !((gfxMb ?? 0) > 0) },
  { text: probeFigure(jvmMb) },
  { text: probeFigure(availMb) },
  { text: geoms },
  { text: texs },
  { text: progs },
  { text: roots, warns: roots !== 1 },
  { text: frame ? '✓' : '✗', warns: !frame },
];

/** Every cycle of a run, one below the other. */
export const ProbeTable = ({ device, rows }: ProbeRecord) => (
  <Card>
    <CardHead icon="grid-outline" title={PROBE_TEXT.tableTitle} note={`${PROBE_TEXT.tableNote}\n${device}`} />
    <ScrollView horizontal>
      <View>
        <Row cells={HEADS.map((text) => ({ text }))} />
        {rows.map((row) => (
          <Row key={row.n} cells={cellsOf(row)} warns={row.lowMem} />
        ))}
      </View>
    </ScrollView>
  </Card>
);

const Row = ({ cells, warns }: { cells: readonly Cell[]; warns?: boolean }) => (
  <View style={[styles.row, warns && styles.warning]}>
    {cells.map((cell, i) => (
      <Text key={HEADS[i]} style={[styles.cell, cell.warns && { color: C.danger }]}>
        {cell.text}
      </Text>
    ))}
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  warning: { backgroundColor: C.dangerTint },
  cell: { width: 54, paddingVertical: 3, textAlign: 'right', fontSize: 12, fontVariant: ['tabular-nums'], color: C.body },
});
