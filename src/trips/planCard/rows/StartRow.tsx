import { StyleSheet, Text, View } from 'react-native';
import { osmPlaceLabel } from '@/core/areas/placeLabels';
import { roundHalfUp } from '@/core/numbers';
import type { MyStart } from '@/terrain/reach/myStarts';
import type { RouteReach } from '@/terrain/reach/routeReach';
import type { MyStartState } from '@/terrain/reach/userReach';
import { Fact, Missing } from '@/trips/planCard/parts';
import { Chip } from '@/ui/Chip';
import { useLang, useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { START } from './groundCopy';

/** A place that the user may start from; the route's own start has no distance. */
export type StartLot = { label: string; lon: number; lat: number; km?: number };

export type StartPicker = Pick<MyStartState, 'status' | 'progress'> & {
  current: MyStart | null;
  lots: readonly StartLot[];
  /** The phone is looking for its position. */
  gpsBusy: boolean;
  /** Metres between two posts of the terrain. */
  pitchM: number | null;
  terrainUnavailable: boolean;
  onPick: (start: MyStart | null) => void;
  onUseGps: () => void;
};

/** Where the way back is measured to: the trailheads, or a start point that the user picks. */
export function StartRow({ reach, picker }: { reach: RouteReach | null; picker: StartPicker }) {
  const say = useText();
  const lang = useLang();
  const { current, status, progress, lots, gpsBusy, pitchM, terrainUnavailable, onPick, onUseGps } = picker;
  const solving = status === 'solving' ? say(START.solving, roundHalfUp(progress * 100)) : null;
  const isAtGps = current?.kind === 'gps';
  return (
    <View style={styles.block}>
      {reach && (
        <Fact icon="flag-outline" color={C.mut}>
          {say(START.measuredTo, osmPlaceLabel(reach.homeLabel, 'trailhead', lang))}
          {reach.origin === 'baked' && reach.clusterCount > 1 && ` ${say(START.easiest)}`}
        </Fact>
      )}
      <Text style={TYPE.caps}>{say(START.title)}</Text>
      <View style={styles.choice}>
        <Chip
          label={say(START.trailheads)}
          sub={say(START.precomputed)}
          on={current === null}
          onPress={current ? () => onPick(null) : undefined}
        />
        {lots.map((lot) => {
          const { label, lon, lat, km } = lot;
          const isChosen = current?.kind === 'parking' && isSamePlace(current, lot);
          return (
            <Chip
              // The route may start at a car park.
              key={`${label} ${lon},${lat}`}
              label={osmPlaceLabel(label, 'parking', lang)}
              sub={(isChosen && solving) || (km === undefined ? undefined : `${km.toFixed(1)} km`)}
              on={isChosen}
              onPress={() => onPick({ kind: 'parking', lon, lat, label })}
            />
          );
        })}
        <Chip
          label={say(START.whereIAm)}
          sub={(isAtGps && solving) || (gpsBusy ? say(START.locating) : undefined)}
          on={isAtGps}
          disabled={gpsBusy}
          onPress={onUseGps}
        />
      </View>
      {status === 'offgrid' && <Missing>{say(START.offgrid)}</Missing>}
      {status === 'coarse' && <Missing>{say(START.coarse, roundHalfUp(pitchM ?? 0))}</Missing>}
      {status === 'error' && <Missing>{say(START.failed)}</Missing>}
      {terrainUnavailable && status !== 'error' && <Missing>{say(START.terrainUnavailable)}</Missing>}
    </View>
  );
}

type Point = { lon: number; lat: number };
const isSamePlace = (a: Point, b: Point): boolean => Math.abs(a.lon - b.lon) < 1e-6 && Math.abs(a.lat - b.lat) < 1e-6;

const styles = StyleSheet.create({
  block: { gap: 8, marginTop: 4 },
  choice: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
