import { afterEach, expect, it, vi } from 'vitest';
import { backendClient } from '@/backend/client';
import { phone } from '@/platform/phone.web';
import { startBuddyShare, stopBuddyShare } from './backgroundShare';
import { FakeBackend } from './fakeBackend';

afterEach(() => {
  stopBuddyShare();
  vi.restoreAllMocks();
});

it('shows one party each location, and stops before it shows another', async () => {
  const backend = new FakeBackend();
  vi.spyOn(backendClient, 'ensureSession').mockResolvedValue({} as never);
  vi.spyOn(backendClient, 'channel').mockImplementation(backend.channel);
  vi.spyOn(backendClient, 'removeChannel').mockImplementation(backend.removeChannel);
  phone.setPermission('location', 'granted');
  const place = (latitude: number) => phone.place({ coords: { latitude, longitude: 140.8 }, timestamp: latitude });

  await startBuddyShare('first', 'me', 'Aki');
  await startBuddyShare('first', 'me', 'Another name');
  const [first] = backend.channels;
  await place(42);
  expect([backend.channels.length, first!.tracked]).toEqual([1, []]);
  first!.report('SUBSCRIBED');
  await place(43);
  first!.report('SUBSCRIBED');
  const shown = { name: 'Aki', lat: 43, lon: 140.8, ele: null, speed: null, heading: null, battery: null, ts: 43 };
  expect(first!.tracked).toEqual([shown, shown]);

  const starting = startBuddyShare('second', 'me', 'Aki');
  expect(first!.isRemoved).toBe(true);
  await starting;
  backend.channels[1]!.report('SUBSCRIBED');
  await place(44);
  stopBuddyShare();
  stopBuddyShare();
  await place(45);
  expect([first!.tracked.length, backend.channels[1]!.tracked.map(({ lat }) => lat)]).toEqual([2, [44]]);
  await vi.waitFor(() => expect(phone.runningTasks).toEqual({}));
});

it('fails without a session, and holds nothing then', async () => {
  vi.spyOn(backendClient, 'ensureSession').mockRejectedValue(new Error('no signal'));
  await expect(startBuddyShare('party', 'me', 'Aki')).rejects.toThrow('no signal');
  expect(phone.runningTasks).toEqual({});
});
