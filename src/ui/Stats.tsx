import { StyleSheet, Text, View } from 'react-native';
import { C } from './tokens';
import { TYPE } from './type';

type StatBigProps = { v: string | number; u?: string; k: string; color?: string; flex?: number };

/** A large value `v` with its unit `u` over the caption `k`. It wraps if it must: half a figure would be a wrong one. */
export function StatBig({ v, u, k, color, flex = 1 }: StatBigProps) {
  return (
    <View style={{ flex }}>
      <Text style={[TYPE.figure, color ? { color } : null]}>
        {v}
        {u ? <Text style={styles.unit}> {u}</Text> : null}
      </Text>
      <Text style={TYPE.caps}>{k}</Text>
    </View>
  );
}

/** A small value over its caption, for rows that wrap. */
export function StatMini({ v, k, color = C.body }: { v: string | number; k: string; color?: string }) {
  return (
    <View style={styles.mini}>
      <Text style={[styles.miniValue, { color }]}>{v}</Text>
      <Text style={TYPE.caps}>{k}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  unit: { fontSize: 14, fontWeight: '600', color: C.mut },
  mini: { marginRight: 18 },
  miniValue: { fontSize: 17, lineHeight: 23, fontWeight: '600', fontVariant: ['tabular-nums'] },
});
