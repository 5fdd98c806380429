import { memo } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { roundHalfUp } from '@/core/numbers';
import { WORDS } from '@/core/text/words';
import { endReasonLabel } from '@/recording/dayLoop/copy';
import type { TourSummary } from '@/recording/logbook/logbookIndex';
import type { Track } from '@/recording/track/trackTypes';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { GlyphButton } from '@/ui/GlyphButton';
import { useLang, useText } from '@/ui/hooks';
import { StatGrid, StatMini } from '@/ui/Stats';
import { SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ActivityGlyph } from './ActivityGlyph';
import { actLabel } from './activities';
import { TOUR_REPORT_COPY as REPORT, TOUR_COPY } from './copy';
import { kilometres, monthDayTime, stopwatch } from './format';
import { Sparkline } from './Sparkline';
import { deleteTour, exportGpx, useWholeTour } from './tourActions';

/** What stands beside the sparkline: the margins of list and card. */
const MARGINS = 68;

type TourCardProps = { tour: TourSummary; onOpen: (tour: Track) => void; onDeleted: () => void };

export const TourCard = memo(function TourCard({ tour, onOpen, onDeleted }: TourCardProps) {
  const lang = useLang();
  const { width } = useWindowDimensions();
  const say = useText();
  const { id, areaName, activity, startedAt, endReason, stats, profile } = tour;
  const ending = endReasonLabel(endReason ?? null, lang);
  const { loading, withWholeTour } = useWholeTour(id);
  const title = areaName || actLabel(activity, lang) || '—';
  const time = monthDayTime(startedAt);
  const name = `${title} ${time}`;

  return (
    <Card>
      <View style={styles.top}>
        <ActivityGlyph activity={activity} size={22} />
        <Text numberOfLines={2} style={[TYPE.heading, styles.name]}>
          {title}
        </Text>
        <Text style={TYPE.label}>{time}</Text>
      </View>
      {ending && <Text style={TYPE.note}>{ending}</Text>}
      <Sparkline series={profile} width={width - MARGINS} height={44} />
      <View style={styles.figures}>
        <StatGrid columns={2}>
          {stats.ascentM !== undefined && <StatMini v={`↑${roundHalfUp(stats.ascentM)} m`} k={say(REPORT.ascent)} />}
          <StatMini v={`↓${roundHalfUp(stats.vertM)} m`} k={say(REPORT.descent)} />
          <StatMini v={kilometres(stats.distanceM)} k={say(REPORT.distance)} />
          <StatMini v={stopwatch(stats.durationS)} k={say(REPORT.time)} />
        </StatGrid>
      </View>
      <View style={styles.actions}>
        <Btn
          label={say(TOUR_COPY.open)}
          of={name}
          kind="ghost"
          busy={loading}
          onPress={() => withWholeTour(onOpen)}
          style={styles.open}
          testID={`tour-open-${id}`}
        />
        <GlyphButton
          icon="download-outline"
          label={say(REPORT.gpx)}
          of={name}
          disabled={loading}
          onPress={() => withWholeTour(exportGpx)}
        />
        <GlyphButton icon="trash-outline" label={say(WORDS.del)} of={name} disabled={loading} onPress={() => deleteTour(id, onDeleted)} />
      </View>
    </Card>
  );
});

/** Their records are damaged beyond showing; they still take up room. */
export function UnreadableTours({ ids = [], onDeleted }: { ids?: readonly string[]; onDeleted: () => void }) {
  const say = useText();
  return (
    <View style={styles.list}>
      {ids.map((id) => (
        <Card key={id} style={styles.unreadable}>
          <Text style={[TYPE.label, styles.name]}>{say(TOUR_COPY.unreadable)}</Text>
          <GlyphButton icon="trash-outline" label={say(WORDS.del)} onPress={() => deleteTour(id, onDeleted)} />
        </Card>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1 },
  figures: { marginTop: 8 },
  actions: { flexDirection: 'row', gap: 8, marginTop: 12 },
  open: { flex: 1, paddingHorizontal: 8 },
  list: { gap: SPACE.gap },
  unreadable: { flexDirection: 'row', alignItems: 'center' },
});
