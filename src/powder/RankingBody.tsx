import { StyleSheet, Text, View } from 'react-native';
import { roundHalfUp } from '@/core/numbers';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { POWDER_COPY as COPY } from './copy';
import type { PowderBoard, PowderBoardRow } from './powderBoard';
import { FUWA_SARA_BAND_LABEL, newSnowCm } from './powderWording';
import { RESORT_BY_ID, type Resort } from './resorts';
import { ScoreRing } from './ScoreRing';

type RankingBodyProps = { board: PowderBoard | null; refreshing: boolean; onRetry: () => void; onOpen: (resortId: string) => void };

export function RankingBody({ board, refreshing, onRetry, onOpen }: RankingBodyProps) {
  const say = useText();
  if (!board) return <Empty icon="hourglass-outline" title={say(COPY.emptyLoadingTitle)} />;
  if (!board.ok) {
    return (
      <View>
        {board.reason === 'offline' ? (
          <Empty icon="cloud-offline-outline" title={say(COPY.emptyOfflineTitle)} note={say(COPY.emptyOfflineNote)} />
        ) : (
          <Empty icon="alert-circle-outline" title={say(COPY.emptyErrorTitle)} note={say(COPY.emptyErrorNote)} />
        )}
        <Btn label={say(COPY.retry)} icon="refresh" busy={refreshing} onPress={onRetry} testID="powder-retry" />
      </View>
    );
  }
  if (board.offseason) return <Empty icon="snow-outline" title={say(COPY.emptyOffseasonTitle)} note={say(COPY.emptyOffseasonNote)} />;
  return board.rows.map((row, i) => {
    const resort = RESORT_BY_ID[row.resortId];
    return resort && <RankedResort key={row.resortId} rank={i + 1} resort={resort} row={row} onPress={() => onOpen(row.resortId)} />;
  });
}

type RankedResortProps = { rank: number; resort: Resort; row: PowderBoardRow; onPress: () => void };

function RankedResort({ rank, resort, row, onPress }: RankedResortProps) {
  const say = useText();
  const { metrics, newSnowTrue72, powderScore, reasons, band } = row;
  return (
    <PressScale onPress={onPress} scaleTo={0.985} testID={`powder-row-${resort.id}`}>
      <Card tone={rank === 1 ? 'accent' : undefined} style={styles.card}>
        <Text maxFontSizeMultiplier={1.3} style={styles.rank}>
          {rank}
        </Text>
        <View style={styles.texts}>
          <Text style={TYPE.heading}>{say(resort.name)}</Text>
          <Text style={TYPE.note}>{say(reasons)}</Text>
          <View style={styles.figures}>
            <NewSnow cm={newSnowCm(metrics)} hours={24} />
            <NewSnow cm={newSnowTrue72} hours={72} />
          </View>
          {band && <Text style={TYPE.caps}>{say(FUWA_SARA_BAND_LABEL[band])}</Text>}
        </View>
        <ScoreRing score={powderScore} size={54} stroke={5} />
      </Card>
    </PressScale>
  );
}

const NewSnow = ({ cm, hours }: { cm: number; hours: number }) => (
  <Text style={styles.snow}>
    +{roundHalfUp(cm)}cm <Text style={TYPE.foot}>/{hours}h</Text>
  </Text>
);

const styles = StyleSheet.create({
  card: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  rank: { minWidth: 20, textAlign: 'center', fontSize: 20, lineHeight: 26, fontWeight: '800', fontVariant: ['tabular-nums'], color: C.mut },
  texts: { flex: 1, gap: 4 },
  figures: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 14 },
  snow: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'], color: C.ink },
});
