import { Children, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { C } from './tokens';
import { TYPE } from './type';

/** A figure as it is read out: after its name, which already says what an arrow shows. */
export const spokenFigure = (name: string, value: string | number, unit = ''): string =>
  `${name} ${String(value).replace(/^[↑↓]/, '')} ${unit}`.trimEnd();

type StatBigProps = { v: string | number; u?: string; k: string; color?: string; flex?: number };

/** A large value `v` with its unit `u` over the caption `k`. It wraps if it must: half a figure would be a wrong one. */
export function StatBig({ v, u, k, color, flex = 1 }: StatBigProps) {
  return (
    <View accessible accessibilityLabel={spokenFigure(k, v, u)} style={{ flex }}>
      <Text style={[TYPE.figure, color ? { color } : null]}>
        {v}
        {u ? <Text style={styles.unit}> {u}</Text> : null}
      </Text>
      <Text style={TYPE.caps}>{k}</Text>
    </View>
  );
}

/** A small value over its caption. */
export function StatMini({ v, k, color = C.body }: { v: string | number; k: string; color?: string }) {
  return (
    <View accessible accessibilityLabel={spokenFigure(k, v)}>
      <Text style={[styles.miniValue, { color }]}>{v}</Text>
      <Text style={TYPE.caps}>{k}</Text>
    </View>
  );
}

const COLUMN_WIDTH = { 2: '46%', 3: '29%' } as const;

/** Small figures in columns; one that is too wide for its column takes the room that it needs. */
export function StatGrid({ columns, children }: { columns: 2 | 3; children: ReactNode }) {
  return (
    <View style={styles.grid}>
      {Children.map(children, (stat) => stat && <View style={{ minWidth: COLUMN_WIDTH[columns] }}>{stat}</View>)}
    </View>
  );
}

const styles = StyleSheet.create({
  unit: { fontSize: 14, fontWeight: '600', color: C.mut },
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 10, columnGap: 12 },
  miniValue: { fontSize: 17, lineHeight: 23, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
