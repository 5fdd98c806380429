import { StyleSheet } from 'react-native';
import { osmPlaceLabel } from '@/core/areas/placeLabels';
import { directionsUrl } from '@/core/sites';
import type { NearParking } from '@/plan/route/nearestParking';
import type { PlanCell } from '@/plan/tourPlan';
import { Fact, Missing, Note, Quiet, Row } from '@/trips/planCard/parts';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import { ACCESS } from './groundCopy';

type AccessRowProps = { parking: PlanCell<NearParking[]>; unavailable: boolean; trailheads: string | null };

/** Where one can park, and which trailheads the way back was measured to. */
export function AccessRow({ parking, unavailable, trailheads }: AccessRowProps) {
  const say = useText();
  const lang = useLang();
  const lots = parking.value;
  return (
    <Row title={say(ACCESS.title)} tier="certain">
      {trailheads && (
        <Fact icon="flag-outline">
          {osmPlaceLabel(trailheads, 'trailhead', lang)}
          <Quiet>
            {'  '}
            {say(ACCESS.trailheads)}
          </Quiet>
        </Fact>
      )}
      {lots.length === 0 && <Missing>{say(unavailable ? ACCESS.unavailable : ACCESS.none)}</Missing>}
      {lots.map(({ name, lat, lon, km }) => (
        <PressScale
          key={`${name} ${lat},${lon}`}
          accessibilityRole="link"
          onPress={() => openPage(directionsUrl(lat, lon))}
          style={styles.lot}
        >
          <Fact icon="car-outline" style={styles.name}>
            {osmPlaceLabel(name, 'parking', lang)}
            <Quiet>
              {'  '}
              {km}km
            </Quiet>
          </Fact>
          <Icon name="navigate-outline" size={16} color={C.mut} />
        </PressScale>
      ))}
      <Note of={parking} />
    </Row>
  );
}

const styles = StyleSheet.create({
  lot: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44 },
  name: { flex: 1 },
});
