import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { C, F, SPACE } from './tokens';
import { TYPE } from './type';

const MOST_SCALE = 1.3;

export function ScreenHeader({ title, subtitle, right }: { title: string; subtitle?: string; right?: ReactNode }) {
  const insets = useSafeAreaInsets();
  const scale = Math.min(MOST_SCALE, useWindowDimensions().fontScale);
  return (
    <View style={[styles.row, { paddingTop: insets.top + 14 }]}>
      <View style={[styles.texts, { flexBasis: leastWidth(title, TYPE.title.fontSize * scale) }]}>
        <BrandOverline />
        <Text accessibilityRole="header" maxFontSizeMultiplier={MOST_SCALE} style={TYPE.title}>
          {title}
        </Text>
        {subtitle ? <Text style={TYPE.note}>{subtitle}</Text> : null}
      </View>
      {right}
    </View>
  );
}

/** The wordmark's own width in dp. */
const WORDMARK_W = 136;

/** About how wide the longest word is: rather than break it, the header sets its button on a line of its own. */
function leastWidth(title: string, fontSize: number): number {
  const widths = title.split(/\s+/).map((word) => [...word].reduce((sum, sign) => sum + signEm(sign), 0));
  return Math.max(WORDMARK_W, fontSize * Math.max(...widths));
}

function signEm(sign: string): number {
  if (sign > '\u2e80') return 1;
  return /[mw]/i.test(sign) ? 0.9 : 0.6;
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
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'flex-end',
    justifyContent: 'flex-end',
    gap: 12,
    paddingHorizontal: SPACE.side,
    paddingBottom: 12,
  },
  texts: { flexGrow: 1, flexShrink: 1 },
  overline: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 4 },
  tick: { width: 14, height: 3, borderRadius: 1.5, backgroundColor: C.brand },
  wordmark: { fontFamily: F.serif, fontSize: 12, letterSpacing: 2.2, color: C.mut },
});
