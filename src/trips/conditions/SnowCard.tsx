import { memo } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { CurrentWeather, DailyWeather } from '@/conditions/weather';
import { roundHalfUp } from '@/core/numbers';
import { Card, CardHead } from '@/ui/Card';
import { Curve } from '@/ui/Curve';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { Ring } from '@/ui/Ring';
import { StatBig, spokenFigure } from '@/ui/Stats';
import { C, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SNOW } from './copy';

const THIN_CM = 100;
const HEAVY_CM = 15;
const VERY_DRY = 75;
const DRY = 50;
const COLUMN_DP = 88;
/** Padding and border of the card. */
const CARD_EDGE = 18;

/** The snow that lies and that fell; nothing while neither is known. */
export const SnowCard = memo(function SnowCard({ now, days }: { now: CurrentWeather; days: readonly DailyWeather[] }) {
  const say = useText();
  const { width, fontScale } = useWindowDimensions();
  // A figure that broke in two would be read as two.
  const column = [styles.column, { flexBasis: COLUMN_DP * fontScale }];
  const { snowDepthCm, fallen24Cm, drynessIdx } = now;
  if (snowDepthCm === null && fallen24Cm === null) return null;
  const grade = drynessIdx === null ? undefined : say(drynessIdx >= VERY_DRY ? SNOW.veryDry : drynessIdx >= DRY ? SNOW.dry : SNOW.moist);
  const isHeavy = fallen24Cm !== null && fallen24Cm >= HEAVY_CM;
  return (
    <Card tone="accent">
      <CardHead icon="snow-outline" title={say(SNOW.title)} />
      <View style={styles.columns}>
        <View style={column}>
          <StatBig v={snowDepthCm ?? '—'} u="cm" k={say(SNOW.depth)} />
          {snowDepthCm !== null && snowDepthCm < THIN_CM && <WarnLine text={say(SNOW.thin)} />}
        </View>
        <View style={column}>
          <StatBig
            v={fallen24Cm === null ? '—' : `+${roundHalfUp(fallen24Cm)}`}
            u="cm"
            k={say(SNOW.fallen)}
            color={isHeavy ? C.accent : undefined}
          />
        </View>
        <View accessible accessibilityLabel={spokenFigure(say(SNOW.dryness), drynessIdx ?? '—', grade)} style={column}>
          <Ring size={64} progress={(drynessIdx ?? 0) / 100}>
            <Text maxFontSizeMultiplier={1.4} style={[styles.index, drynessIdx !== null && drynessIdx >= VERY_DRY && styles.veryDry]}>
              {drynessIdx ?? '—'}
            </Text>
          </Ring>
          <Text style={TYPE.caps}>{say(SNOW.dryness)}</Text>
          {grade && <Text style={TYPE.note}>{grade}</Text>}
        </View>
      </View>
      {isHeavy && <WarnLine text={say(SNOW.heavy)} />}
      {days.length > 1 && (
        <View style={styles.trend}>
          <Text style={TYPE.caps}>{say(SNOW.trend)}</Text>
          <Curve
            data={days.map(({ newSnowCm }) => Math.max(0, roundHalfUp(newSnowCm ?? 0)))}
            width={width - 2 * (SPACE.side + CARD_EDGE)}
            height={42}
          />
        </View>
      )}
    </Card>
  );
});

function WarnLine({ text }: { text: string }) {
  return (
    <View style={styles.warn}>
      <Icon name="alert-circle" size={15} color={C.warn} style={styles.warnIcon} />
      <Text style={styles.warnText}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  columns: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  column: { flexGrow: 1, gap: 4 },
  index: { fontSize: 18, fontWeight: '800', fontVariant: ['tabular-nums'], color: C.ink },
  veryDry: { color: C.accent },
  trend: { gap: 6, marginTop: 14 },
  warn: { flexDirection: 'row', gap: 6, marginTop: 6 },
  warnIcon: { marginTop: 2 },
  warnText: { ...TYPE.note, flexShrink: 1, fontWeight: '700', color: C.warn },
});
