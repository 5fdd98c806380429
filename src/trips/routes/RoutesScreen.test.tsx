import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { act, cleanup, configure, fireEvent, render, screen, within } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { makeGlobalArea } from '@/core/areas/areas';
import { emptyRose } from '@/core/rose';
import { areaStore, langStore, resetCoreStoresForAccountDeletion, roseStore, userAreasStore } from '@/core/stores';
import { generation, origin, page, startOrigin } from '@/terrain/fakeOrigin';
import { activityNavigation, type TripsRouteParams } from '@/ui/appNavigation';
import { RoutesScreen } from './RoutesScreen';
import { routeTitle } from './routeCards';

configure({ asyncUtilTimeout: 50_000 });

/** 31° steep, facing east in the forest. */
const points = Array.from({ length: 9 }, (_, i) => [i * 25, 300 - i * 15, 0]);
const RUNS = [
  {
    name: '羊蹄山 Mt Yotei — 東斜面 East',
    points,
    length: 640,
    vertical: 120,
    maxSlope: 31,
    medSlope: 30.9,
    aspect: 'E',
    ates: 'challenging',
  },
  { name: 'Gap', points, length: 2040, vertical: 900, maxSlope: 71.4, medSlope: 30, aspect: 'W' },
  { name: 'Lost', vertical: 640 },
];

const Tab = createBottomTabNavigator<TripsRouteParams>();
async function open(params?: TripsRouteParams['Routes']) {
  render(
    <SafeAreaProvider initialMetrics={{ frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}>
      <NavigationContainer ref={activityNavigation}>
        <Tab.Navigator>
          <Tab.Screen name="Routes" component={RoutesScreen} initialParams={params} />
          <Tab.Screen name="Today">{() => <Text>Today</Text>}</Tab.Screen>
        </Tab.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
}
const card = async (index: number) => within(await screen.findByTestId(`route-card-${index}`));

beforeEach(() => {
  langStore.set('en');
  startOrigin({ ...generation(), 'features.json': new TextEncoder().encode(JSON.stringify({ runs: RUNS })) });
});
afterEach(() => {
  cleanup();
  vi.restoreAllMocks();
  resetCoreStoresForAccountDeletion();
});

it('shows each route with what is known of it, and hands it to its plan', async () => {
  roseStore.set('yotei', { ...emptyRose(), forest: [0, 0, 4, 0, 0, 0, 0, 0] });
  open();
  const sound = await card(0);
  for (const text of ['東斜面 East', '↑0 m', '↓120 m', '0.6 km', '31°', '30.9°', 'ATES: Challenging (estimate)', 'steep ≥28°: ForestE']) {
    expect(sound.getByText(text)).toBeTruthy();
  }
  const faulty = await card(1);
  expect(faulty.getByText('2.0 km')).toBeTruthy();
  expect(faulty.getAllByText('—')).toHaveLength(5);
  expect(faulty.getByText('ATES: —')).toBeTruthy();
  expect(faulty.getByText(/up to 71.4°/)).toBeTruthy();
  const lost = await card(2);
  expect(lost.getByText('640 m')).toBeTruthy();
  expect(lost.getByText('ATES: Complex (estimate)')).toBeTruthy();

  fireEvent.click(sound.getByText('Plan this route'));
  expect(activityNavigation.getCurrentRoute()).toMatchObject({
    name: 'Today',
    params: { areaId: 'yotei', routeIndex: 0, routeName: '羊蹄山 Mt Yotei — 東斜面 East', contextId: expect.any(Number) },
  });
});

it('tells data that cannot be had from data that cannot be trusted, and tries again', async () => {
  origin.answer = (file) => (file === 'meta.json' ? page() : null);
  open();
  expect(await screen.findByText(/^Route terrain metadata failed validation/)).toBeTruthy();
  origin.answer = () => {
    throw new Error('no signal');
  };
  fireEvent.click(screen.getByText('Retry'));
  expect(await screen.findByText(/^Couldn't load route data/)).toBeTruthy();
  expect(screen.getByTestId('guide-reports')).toBeTruthy();
  origin.answer = null;
  fireEvent.click(screen.getByText('Retry'));
  await card(0);
});

it('asks nobody for the routes of a peak that the user added', async () => {
  const added = makeGlobalArea('My hill', 142.5, 43.3);
  userAreasStore.set([added]);
  areaStore.set(added.id);
  open();
  expect(await screen.findByText('No routes here yet.')).toBeTruthy();
  expect(screen.queryByText('Retry')).toBeNull();
  expect(origin.asked).toEqual([]);
});

it('looks for the route that another screen names only on the peak that it was named for', async () => {
  open({ areaId: 'yotei', routeName: 'Gone' });
  expect(await screen.findByText('Saved route is no longer listed')).toBeTruthy();
  act(() => areaStore.set('rishiri'));
  expect(screen.queryByText('Gone')).toBeNull();
  await screen.findByText('Retry');
  expect(screen.queryByText('Gone')).toBeNull();
});

it('leaves out the name of the peak only before a dash', () => {
  expect(routeTitle('羊蹄山 Mt Yotei – North', '羊蹄山 Mt Yotei')).toBe('North');
  expect(routeTitle('羊蹄山 Mt Yoteiside', '羊蹄山 Mt Yotei')).toBe('羊蹄山 Mt Yoteiside');
});
