import { useMemo } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { roundHalfUp } from '@/core/numbers';
import { WORDS } from '@/core/text/words';
import { monthDay, thousands } from '@/record/tour/format';
import { useLogbook } from '@/recording/logbook/useLogbook';
import { Bg } from '@/ui/Bg';
import { Btn } from '@/ui/Btn';
import { Card, CardHead, Foot } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { ClosableModal } from '@/ui/ClosableModal';
import { CloseButton } from '@/ui/CloseButton';
import { Curve } from '@/ui/Curve';
import { useText } from '@/ui/hooks';
import { Ring } from '@/ui/Ring';
import { Rise } from '@/ui/Rise';
import { BrandOverline } from '@/ui/ScreenHeader';
import { Seal } from '@/ui/Seal';
import { StatBig, StatMini, spokenFigure } from '@/ui/Stats';
import { C, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SEASON_RECAP_COPY as COPY, LOGBOOK_COPY } from './copy';
import { aggregateSeason, SEASON_VERT_GOAL_M, type SeasonSummary } from './season';

/** Everything in the logbook, as one season. */
export function SeasonRecap({ onClose }: { onClose: () => void }) {
  const say = useText();
  const insets = useSafeAreaInsets();
  const { logbook, failed, reload } = useLogbook(true);
  const season = useMemo(() => logbook && aggregateSeason(logbook.tours), [logbook]);

  return (
    <ClosableModal name={say(COPY.title)} animationType="fade" onClose={onClose}>
      <View style={styles.screen} testID="season-recap">
        <Bg />
        {season ? (
          <ScrollView contentContainerStyle={[styles.content, { paddingTop: insets.top + 30, paddingBottom: insets.bottom + 32 }]}>
            {season.outings > 0 ? <Filled season={season} /> : <Nothing />}
          </ScrollView>
        ) : (
          <View style={styles.waiting}>
            {failed ? (
              <>
                <Text style={[TYPE.body, styles.centred]}>{say(LOGBOOK_COPY.failed)}</Text>
                <Btn label={say(WORDS.retry)} icon="refresh" onPress={reload} />
              </>
            ) : (
              <ActivityIndicator size="large" color={C.accent} />
            )}
          </View>
        )}
        <CloseButton onPress={onClose} testID="season-recap-close" style={[styles.close, { top: insets.top + 12 }]} />
      </View>
    </ClosableModal>
  );
}

function Filled({ season }: { season: SeasonSummary }) {
  const say = useText();
  const { totalVertM, totalDistKm, totalRuns, daysOut, vertTrend, areaNames, biggest } = season;
  const curveWidth = useWindowDimensions().width - CARD_INSET;
  return (
    <>
      <Rise>
        <Head />
      </Rise>
      <Rise delayMs={90}>
        <Card tone="accent" style={styles.hero}>
          <View
            accessible
            accessibilityLabel={spokenFigure(say(COPY.heroLabel), thousands(roundHalfUp(totalVertM)), 'm')}
            style={styles.hero}
          >
            <Ring progress={totalVertM / SEASON_VERT_GOAL_M} size={196} stroke={9}>
              <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} maxFontSizeMultiplier={1.1} style={styles.total}>
                {thousands(roundHalfUp(totalVertM))}
              </Text>
              <Text style={TYPE.note}>m</Text>
            </Ring>
            <Text style={[TYPE.heading, styles.heroLabel]}>{say(COPY.heroLabel)}</Text>
          </View>
          <Foot style={styles.goal}>{say(COPY.goalNote)}</Foot>
          <View style={styles.figures}>
            <StatMini v={daysOut} k={say(COPY.daysOut)} />
            <StatMini v={`${totalDistKm.toFixed(1)} km`} k={say(COPY.distance)} />
            <StatMini v={totalRuns} k={say(COPY.runs)} />
          </View>
          {vertTrend.length > 1 && (
            <View style={styles.trend}>
              <Text style={TYPE.caps}>{say(COPY.trend)}</Text>
              <Curve data={vertTrend} width={curveWidth} height={44} />
            </View>
          )}
        </Card>
      </Rise>
      {areaNames.length > 0 && (
        <Rise delayMs={160}>
          <Card>
            <CardHead icon="map-outline" title={say(COPY.areas)} right={<Text style={TYPE.heading}>{areaNames.length}</Text>} />
            <View style={styles.areas}>
              {areaNames.map((name) => (
                <Chip key={name} label={name} />
              ))}
            </View>
          </Card>
        </Rise>
      )}
      {biggest && biggest.vertM > 0 && (
        <Rise delayMs={230}>
          <Card>
            <StatBig v={thousands(roundHalfUp(biggest.vertM))} u="m" k={say(COPY.biggest)} />
            <Text style={[TYPE.label, styles.biggest]}>
              {biggest.areaName || '—'} · {monthDay(biggest.startedAt)}
            </Text>
          </Card>
        </Rise>
      )}
    </>
  );
}

function Nothing() {
  const say = useText();
  return (
    <View style={styles.nothing}>
      <Head />
      <Text style={TYPE.heading}>{say(COPY.emptyTitle)}</Text>
      <Text style={TYPE.body}>{say(COPY.emptyNote)}</Text>
    </View>
  );
}

function Head() {
  const say = useText();
  return (
    <View style={styles.head}>
      <Seal size={52} />
      <BrandOverline />
      <Text accessibilityRole="header" style={TYPE.title}>
        {say(COPY.title)}
      </Text>
    </View>
  );
}

/** Screen margins, padding and borders on both sides of what a card holds. */
const CARD_INSET = 68;

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  content: { flexGrow: 1, gap: SPACE.gap, paddingHorizontal: SPACE.side },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 28 },
  close: { position: 'absolute', right: 14 },
  head: { gap: 6, marginBottom: 10 },
  hero: { alignItems: 'center' },
  total: { maxWidth: 150, fontSize: 40, lineHeight: 48, fontWeight: '800', fontVariant: ['tabular-nums'], color: C.ink },
  heroLabel: { marginTop: 12, textAlign: 'center' },
  goal: { marginTop: 2, marginBottom: 16 },
  centred: { textAlign: 'center' },
  figures: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', rowGap: 10, columnGap: 24 },
  trend: { alignSelf: 'stretch', gap: 6, marginTop: 18 },
  areas: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  biggest: { marginTop: 6 },
  nothing: { flex: 1, justifyContent: 'center', gap: 10, paddingHorizontal: 12 },
});
