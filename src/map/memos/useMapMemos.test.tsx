import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { areaStore } from '@/core/stores';
import { phone } from '@/platform/phone.web';
import type { MapPosition } from '@/recording/position/mapPosition';
import { activityNavigation, type RouteParams } from '@/ui/appNavigation';
import { useArea } from '@/ui/hooks';
import { askDirectly, httpReply } from '../../../sandbox/askDirectly';
import { json } from '../../../sandbox/reply';
import { resetSituation, situation } from '../../../sandbox/situation';
import { useMapMemos, useMemoPeak } from './useMapMemos';

const { request } = vi.hoisted(() => ({ request: vi.fn() }));
vi.mock('@/platform/http', () => ({ request }));

const MINUTE_MS = 60_000;
const position = { fix: null, permission: 'granted', precise: false, retry: vi.fn() } as unknown as MapPosition;
const onHandedOver = vi.fn();
let memos: ReturnType<typeof useMapMemos>;

function Peak({ areaId }: { areaId: string }) {
  memos = useMapMemos({ areaId, focused: true, position, onHandedOver });
  return null;
}
function MapTab() {
  const [areaId] = useArea();
  useMemoPeak(areaId);
  return <Peak key={areaId} areaId={areaId} />;
}

const Tab = createBottomTabNavigator<RouteParams>();
const FRAME = { frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } };
const open = () =>
  render(
    <SafeAreaProvider initialMetrics={FRAME}>
      <NavigationContainer ref={activityNavigation}>
        <Tab.Navigator>
          <Tab.Screen name="Map" component={MapTab} />
        </Tab.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );

const memo = (id: string, changes: object = {}) => ({
  id,
  areaId: 'asahidake',
  body: id,
  lat: 43.66,
  lon: 142.85,
  observedAt: 1,
  expiresAt: Date.now() + 60 * MINUTE_MS,
  ...changes,
});
const serve = (items: { id: string }[]) =>
  request.mockImplementation(async (url: string, options: object) => {
    if (!situation.signal || !url.includes('/memos?')) return askDirectly(url, options);
    const id = new URL(url).searchParams.get('id');
    if (!id) return httpReply(json({ items, nextCursor: null }));
    const found = items.find((item) => item.id === id);
    return httpReply(found ? json(found) : json({ error: 'gone' }, 410));
  });
const handOver = (id: string, areaId = 'asahidake') =>
  act(async () =>
    activityNavigation.navigate('Map', { from: 'FieldMemos', contextId: Date.now(), fieldMemo: { id, areaId, lat: 43.66, lon: 142.85 } }),
  );
const shown = () => memos.map.memoPoints.map(({ id }) => id);

beforeEach(() => areaStore.set('yotei'));
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  resetSituation();
});

it('takes a memo of another peak there, once, and shows it also when it is not in the list', async () => {
  serve([memo('listed'), memo('elsewhere', { areaId: 'yotei' }), memo('old', { expired: true })]);
  open();
  await handOver('mine', 'nowhere');
  expect([areaStore.get(), memos.isOn]).toEqual(['yotei', false]);
  situation.signal = false;
  await handOver('mine');
  expect([areaStore.get(), memos.isOn, onHandedOver.mock.calls.length]).toEqual(['asahidake', true, 1]);
  expect(activityNavigation.getCurrentRoute()?.params).toMatchObject({ fieldMemo: undefined });
  await waitFor(() => expect(memos.panel.error).toBe(true));
  expect(shown()).toEqual(['mine']);

  situation.signal = true;
  await act(async () => memos.panel.onRetry());
  await waitFor(() => expect(memos.panel).toMatchObject({ error: false, count: 1, unavailable: true, selected: null }));
  expect(shown()).toEqual(['listed']);
});

it('lets go of memos as they expire', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true });
  areaStore.set('asahidake');
  serve([memo('brief', { expiresAt: Date.now() + MINUTE_MS / 2 }), memo('long')]);
  open();
  await act(async () => memos.open());
  await waitFor(() => expect(memos.panel.count).toBe(2));
  await act(async () => memos.map.onMemoPress(memo('brief')));
  await waitFor(() => expect(memos.panel.selected?.id).toBe('brief'));
  await act(() => vi.advanceTimersByTimeAsync(MINUTE_MS));
  expect(memos.panel).toMatchObject({ count: 1, unavailable: true, selected: null });
  expect(shown()).toEqual(['long']);
});

it('finds no place for a memo by an approximate position, and leads to where the precise one is allowed', () => {
  open();
  memos.panel.onGps();
  expect(phone.opened).toEqual(['settings:']);
});
