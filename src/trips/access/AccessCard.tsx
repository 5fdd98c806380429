import { memo } from 'react';
import { StyleSheet, Text } from 'react-native';
import { accessFor, entryFreshness, nearestEntries, parkingNearStart, ROAD_ALERT_TOP_AREAS } from '@/core/areas/access';
import { areaById, sourceByKind } from '@/core/areas/areas';
import { freshness, freshnessStamp } from '@/core/freshness';
import type { Place } from '@/core/geo';
import { Card, CardHead } from '@/ui/Card';
import { useJapanToday, useLang, useText } from '@/ui/hooks';
import { TYPE } from '@/ui/type';
import { ACCESS } from './copy';
import { EntranceSlot, LiftRow, ParkingSlot, TransportRoadSlot } from './slots';

type AccessCardProps = {
  areaId: string;
  routeStart: Place | null;
  /** The map of the surroundings has none either. */
  noParkingFound: boolean;
};

/** Where to look before driving to a peak: its ways in, lifts, parking and roads. It judges none of them. */
export const AccessCard = memo(function AccessCard({ areaId, routeStart, noParkingFound }: AccessCardProps) {
  const say = useText();
  const lang = useLang();
  const today = useJapanToday();
  const area = areaById(areaId);
  const access = accessFor(areaId);
  if (!area || !access) return null;

  const [lon, lat] = area.center;
  const start = routeStart ?? { lon, lat };
  const entries = nearestEntries(areaId, start);
  const age = entries[0] ? entryFreshness(entries[0].entry, today) : freshness('reference', null, today);
  const roadsFirst = ROAD_ALERT_TOP_AREAS.has(areaId);
  return (
    <Card style={styles.card}>
      <CardHead icon="navigate-outline" title={say(ACCESS.title) + area.name} note={freshnessStamp(age, lang)} />
      {roadsFirst && <TransportRoadSlot sources={[sourceByKind(area.sources, 'volcano'), access.road, access.transport]} />}
      <EntranceSlot entries={entries} />
      {access.lifts[0] && <LiftRow lift={access.lifts[0]} />}
      <ParkingSlot lots={parkingNearStart(access, start)} noneFound={noParkingFound} />
      {!roadsFirst && <TransportRoadSlot sources={[access.road, access.transport]} />}
      <Text style={TYPE.note}>{say(ACCESS.crowding)}</Text>
    </Card>
  );
});

const styles = StyleSheet.create({ card: { gap: 8 } });
