import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { C, F, SPACE } from './tokens';
import { TYPE } from './type';

export function ScreenHeader({ title, subtitle, right }: { title: string; subtitle?: string; right?: ReactNode }) {
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.row, { paddingTop: insets.top + 14 }]}>
      <View style={styles.texts}>
        <BrandOverline />
        <Text accessibilityRole="header" maxFontSizeMultiplier={1.3} style={TYPE.title}>
          {title}
        </Text>
        {subtitle ? <Text style={TYPE.note}>{subtitle}</Text> : null}
      </View>
      {right}
    </View>
  );
}

/** The brand's red tick and wordmark, above a title. */
export function BrandOverline() {
  return (
    <View aria-hidden style={styles.overline}>
      <View style={styles.tick} />
      <Text allowFontScaling={false} style={styles.wordmark}>
        霜嶺 KELVARON
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: 12, paddingHorizontal: SPACE.side, paddingBottom: 12 },
  texts: { flex: 1 },
  overline: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 4 },
  tick: { width: 14, height: 3, borderRadius: 1.5, backgroundColor: C.brand },
  wordmark: { fontFamily: F.serif, fontSize: 12, letterSpacing: 2.2, color: C.mut },
});
