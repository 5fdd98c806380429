import { useNavigation } from '@react-navigation/native';
import { useRef } from 'react';
import { type LayoutChangeEvent, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { driftLoadedLine } from '@/conditions/drift/driftWording';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { Curve } from '@/ui/Curve';
import { useArea, useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { CAM_KIND, POWDER_COPY as COPY } from './copy';
import type { PowderBoard, PowderBoardRow } from './powderBoard';
import { FUWA_SARA_BAND_LABEL } from './powderWording';
import { RESORT_BY_ID, RESORTS, type Resort } from './resorts';
import { ScoreRing } from './ScoreRing';

type ResortBodyProps = { board: PowderBoard | null; resortId: string; onPick: (resortId: string) => void };

export function ResortBody({ board, resortId, onPick }: ResortBodyProps) {
  const say = useText();
  const picker = useRef<ScrollView>(null);
  const resort = RESORT_BY_ID[resortId];
  if (!resort) return null;
  /** Whoever comes from the ranking finds the resort in the row. */
  const showPill = ({ nativeEvent }: LayoutChangeEvent) =>
    picker.current?.scrollTo({ x: Math.max(0, nativeEvent.layout.x - SPACE.side), animated: false });
  const row = board?.ok ? board.rows.find((candidate) => candidate.resortId === resortId) : undefined;
  return (
    <>
      <ScrollView ref={picker} horizontal showsHorizontalScrollIndicator={false} style={styles.picker} contentContainerStyle={styles.pills}>
        {RESORTS.map(({ id, name }) => (
          <View key={id} onLayout={id === resortId ? showPill : undefined}>
            <Chip label={say(name)} on={id === resortId} onPress={() => onPick(id)} testID={`powder-pick-${id}`} />
          </View>
        ))}
      </ScrollView>
      <Card>
        <CardHead icon="location-outline" title={say(resort.name)} note={say(resort.region)} />
      </Card>
      <PowderCard row={row} />
      <Pages resort={resort} />
    </>
  );
}

function PowderCard({ row }: { row: PowderBoardRow | undefined }) {
  const say = useText();
  const drift = driftLoadedLine(row?.drift, useLang());
  const { width } = useWindowDimensions();
  return (
    <Card tone="accent" style={styles.powder}>
      <View style={styles.score}>
        <ScoreRing score={row?.powderScore ?? null} size={88} stroke={7} />
        <View style={styles.texts}>
          {row?.band && <Text style={TYPE.caps}>{say(FUWA_SARA_BAND_LABEL[row.band])}</Text>}
          <Text style={TYPE.label}>{say(row?.reasons ?? COPY.noRowTitle)}</Text>
          {drift && (
            <Text testID="powder-drift-line" style={TYPE.note}>
              {drift}
            </Text>
          )}
        </View>
      </View>
      {row && row.trend.length > 1 && (
        <View>
          <Text style={TYPE.caps}>{say(COPY.trendCaption)}</Text>
          <Curve data={row.trend.map(({ newSnowCm }) => newSnowCm)} width={width - CARD_INSET} height={42} />
        </View>
      )}
    </Card>
  );
}

/** The ways on from a resort: its mountain on the map, its cameras and its own pages. */
function Pages({ resort }: { resort: Resort }) {
  const say = useText();
  const [, selectArea] = useArea();
  const navigation = useNavigation();
  const { nearestTerrainId, cams, officialUrl, snowReportUrl } = resort;
  const open = (url: string) => () => openPage(url);
  const outside = <Icon name="open-outline" size={18} />;
  return (
    <>
      {nearestTerrainId && (
        <Btn
          icon="map-outline"
          label={say(COPY.seeOnMap)}
          testID="powder-see-on-map"
          onPress={() => {
            selectArea(nearestTerrainId);
            navigation.navigate('Map');
          }}
        />
      )}
      {cams.length > 0 && (
        <Card>
          <CardHead icon="videocam-outline" title={say(COPY.camsLabel)} />
          {cams.map(({ label, url, kind, provider }, i) => (
            <ListRow
              key={label.en}
              first={i === 0}
              label={say(label)}
              note={`${provider} · ${say(CAM_KIND[kind])}`}
              right={outside}
              onPress={open(url)}
            />
          ))}
        </Card>
      )}
      <Card>
        <ListRow first icon="globe-outline" label={say(COPY.officialSite)} right={outside} onPress={open(officialUrl)} />
        {snowReportUrl && (
          <ListRow icon="document-text-outline" label={say(COPY.snowReport)} right={outside} onPress={open(snowReportUrl)} />
        )}
      </Card>
    </>
  );
}

/** Screen margins, padding and borders on both sides of what a card holds. */
const CARD_INSET = 68;

const styles = StyleSheet.create({
  picker: { flexGrow: 0, marginHorizontal: -SPACE.side },
  pills: { gap: 8, paddingHorizontal: SPACE.side },
  powder: { gap: 16 },
  score: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  texts: { flex: 1, gap: 4 },
});
