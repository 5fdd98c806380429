import { ScrollView, StyleSheet, Text, View } from 'react-native';
import type { AccessParkingLot, NearestEntry } from '@/core/areas/access';
import type { AccessEntry, LiftOperator } from '@/core/areas/accessData';
import type { AreaSource } from '@/core/areas/areas';
import { roundHalfUp } from '@/core/numbers';
import { directionsUrl } from '@/core/sites';
import { Btn } from '@/ui/Btn';
import { Chip } from '@/ui/Chip';
import { useText } from '@/ui/hooks';
import type { IconName } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { TYPE } from '@/ui/type';
import { ACCESS } from './copy';

const distance = (km: number): string => (km < 1 ? `${roundHalfUp(km * 1000)} m` : `${roundHalfUp(km, 1).toFixed(1)} km`);

/** The nearest way onto the mountain and, behind it, the others. Each leads to the page that tells whether it is open. */
export function EntranceSlot({ entries: [nearest, ...others] }: { entries: readonly NearestEntry[] }) {
  const say = useText();
  if (!nearest) return <Text style={TYPE.note}>{say(ACCESS.noEntries)}</Text>;
  const { entry, km } = nearest;
  return (
    <View>
      <ListRow
        first
        multiline
        icon={entryIcon(entry)}
        label={say(entry.name)}
        note={`${say(entry.managingBody.name)} · ${distance(km)}`}
        onPress={() => openPage(entry.checkToday.url)}
      />
      {others.length > 0 && (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.chips}>
          {others.map((other) => (
            <Chip
              key={other.entry.id}
              label={say(other.entry.name)}
              sub={distance(other.km)}
              onPress={() => openPage(other.entry.checkToday.url)}
            />
          ))}
        </ScrollView>
      )}
    </View>
  );
}

function entryIcon({ kind, checkToday }: AccessEntry): IconName {
  if (kind === 'resort-gate') return 'exit-outline';
  return checkToday.checkKind === 'resort-gate-board' ? 'triangle-outline' : 'trail-sign-outline';
}

export function LiftRow({ lift: { operator, hours, season, source } }: { lift: LiftOperator }) {
  const say = useText();
  const times = hours ? `${hours.open}–${hours.close}` : say(ACCESS.noHours);
  return (
    <View>
      <ListRow first multiline icon="arrow-up-circle-outline" label={say(operator)} note={season ? `${times} · ${say(season)}` : times} />
      <Btn kind="ghost" icon="link-outline" label={say(ACCESS.liftToday)} onPress={() => openPage(source.url)} />
    </View>
  );
}

type ParkingSlotProps = { lots: readonly (AccessParkingLot & { km: number })[]; noneFound: boolean };

export function ParkingSlot({ lots, noneFound }: ParkingSlotProps) {
  const say = useText();
  return (
    <View>
      {lots.length === 0 && noneFound && <Text style={TYPE.note}>{say(ACCESS.noParking)}</Text>}
      {lots.map(({ name, lat, lon, km, capacity, capacitySource }, i) => (
        <ListRow
          key={`${lat},${lon}`}
          first={i === 0}
          icon="car-outline"
          label={say(name)}
          note={[
            distance(km),
            ...(capacity === undefined ? [] : [capacity, say(capacitySource === 'official' ? ACCESS.official : ACCESS.reported)]),
          ].join(' · ')}
          onPress={() => openPage(directionsUrl(lat, lon))}
        />
      ))}
      <Text style={TYPE.note}>{say(ACCESS.checkSnowClearing)}</Text>
    </View>
  );
}

const SOURCE_ICONS: Partial<Record<AreaSource['kind'], IconName>> = {
  volcano: 'flame-outline',
  road: 'git-network-outline',
  transport: 'bus-outline',
};

export function TransportRoadSlot({ sources }: { sources: readonly (AreaSource | null | undefined)[] }) {
  const say = useText();
  const known = sources.filter((source) => source != null);
  if (known.length === 0) return <Text style={TYPE.note}>{say(ACCESS.noRoads)}</Text>;
  return (
    <View>
      {known.map(({ kind, label, url }, i) => (
        <ListRow key={kind} first={i === 0} multiline icon={SOURCE_ICONS[kind]} label={label} onPress={() => openPage(url)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ chips: { gap: 8, paddingBottom: 8 } });
