import { memo } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { roundHalfUp } from '@/core/numbers';
import { pickStr } from '@/core/text/text';
import { sayIn } from '@/record/copy';
import { endReasonLabel } from '@/recording/dayLoop/dayLoopCopy';
import type { TourSummary } from '@/recording/logbook/logbookIndex';
import type { Track } from '@/recording/track/trackTypes';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { GlyphButton } from '@/ui/GlyphButton';
import { useLang } from '@/ui/hooks';
import { StatGrid, StatMini } from '@/ui/Stats';
import { SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ActivityGlyph } from './ActivityGlyph';
import { actLabel } from './activities';
import { kilometres, monthDayTime, stopwatch } from './format';
import { Sparkline } from './Sparkline';
import { deleteTour, exportGpx, useWholeTour } from './tourActions';
import { TOUR_REPORT_COPY } from './tourReportCopy';

/** What stands beside the sparkline: the margins of list and card. */
const MARGINS = 68;

type TourCardProps = { tour: TourSummary; onOpen: (tour: Track) => void; onDeleted: () => void };

export const TourCard = memo(function TourCard({ tour, onOpen, onDeleted }: TourCardProps) {
  const lang = useLang();
  const { width } = useWindowDimensions();
  const say = sayIn(lang);
  const { id, areaName, activity, startedAt, endReason, stats, profile } = tour;
  const ending = endReasonLabel(endReason ?? null, lang);
  const { loading, withWholeTour } = useWholeTour(id);

  return (
    <Card>
      <View style={styles.top}>
        <ActivityGlyph activity={activity} size={22} />
        <Text numberOfLines={2} style={[TYPE.heading, styles.name]}>
          {areaName || actLabel(activity, lang) || '—'}
        </Text>
        <Text style={TYPE.label}>{monthDayTime(startedAt)}</Text>
      </View>
      {ending && <Text style={TYPE.note}>{ending}</Text>}
      <Sparkline series={profile} width={width - MARGINS} height={44} />
      <View style={styles.figures}>
        <StatGrid columns={2}>
          {stats.ascentM !== undefined && <StatMini v={`↑${roundHalfUp(stats.ascentM)} m`} k={say('ascent')} />}
          <StatMini v={`↓${roundHalfUp(stats.vertM)} m`} k={say('descent')} />
          <StatMini v={kilometres(stats.distanceM)} k={say('dist')} />
          <StatMini v={stopwatch(stats.durationS)} k={say('gpsTime')} />
        </StatGrid>
      </View>
      <View style={styles.actions}>
        <Btn
          label={say('detail')}
          kind="ghost"
          busy={loading}
          onPress={() => withWholeTour(onOpen)}
          style={styles.open}
          testID={`tour-open-${id}`}
        />
        <GlyphButton
          icon="download-outline"
          label={pickStr(TOUR_REPORT_COPY.gpx, lang)}
          disabled={loading}
          onPress={() => withWholeTour(exportGpx)}
        />
        <GlyphButton icon="trash-outline" label={say('del')} disabled={loading} onPress={() => deleteTour(id, onDeleted)} />
      </View>
    </Card>
  );
});

/** Their records are damaged beyond showing; they still take up room. */
export function UnreadableTours({ ids = [], onDeleted }: { ids?: readonly string[]; onDeleted: () => void }) {
  const say = sayIn(useLang());
  return (
    <View style={styles.list}>
      {ids.map((id) => (
        <Card key={id} style={styles.unreadable}>
          <Text style={[TYPE.label, styles.name]}>{say('recUnreadable')}</Text>
          <GlyphButton icon="trash-outline" label={say('del')} onPress={() => deleteTour(id, onDeleted)} />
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
