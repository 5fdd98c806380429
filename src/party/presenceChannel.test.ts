import { beforeEach, describe, expect, it, vi } from 'vitest';
import { FakeBackend } from './fakeBackend';
import type { BuddyPresence } from './presence';
import { joinPresence } from './presenceChannel';

const HERE: BuddyPresence = { name: 'Aki', lat: 42.8, lon: 140.8, ele: null, speed: null, heading: null, battery: null, ts: 1 };
const others = (count: number) => Object.fromEntries(Array.from({ length: count }, (_, i) => [`other-${i}`, [HERE]]));

const backend = new FakeBackend();
const listener = { onState: vi.fn(), onError: vi.fn(), onRecover: vi.fn() };

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.clearAllMocks();
  backend.channels = [];
});

async function join() {
  const handle = joinPresence('party', 'me', listener, backend);
  await vi.advanceTimersByTimeAsync(0);
  return { ...handle, channel: backend.channels[0]! };
}

describe('a phone that joins', () => {
  it('is seen once it is connected and knows that there is room', async () => {
    const { channel, track } = await join();
    expect(channel.name).toBe('buddy:party');
    track(HERE);
    channel.report('SUBSCRIBED');
    expect(channel.tracked).toEqual([]);
    channel.sync(others(7));
    expect(channel.tracked).toEqual([HERE]);
    expect(listener.onState.mock.lastCall![0].size).toBe(7);
  });

  it.each([
    ['turned away by eight others', others(8), true],
    ['let in again where it is known', { ...others(7), me: [HERE] }, false],
  ])('is %s', async (_case, party, isFull) => {
    const { channel, track } = await join();
    track(HERE);
    channel.report('SUBSCRIBED');
    channel.sync(party);
    expect([listener.onError.mock.calls, listener.onState.mock.calls.length]).toEqual(isFull ? [[['group_full']], 0] : [[], 1]);
    expect([channel.tracked.length, channel.isRemoved]).toEqual([isFull ? 0 : 1, isFull]);
  });

  it('is there no more when it has left before it was connected', async () => {
    const handle = joinPresence('party', 'me', listener, backend);
    handle.close();
    await vi.advanceTimersByTimeAsync(0);
    expect(backend.channels[0]).toMatchObject({ isRemoved: true, isJoined: false });
  });
});

it('shows a place no oftener than the server bears, and takes it back at once', async () => {
  const { channel, track, look } = await join();
  channel.report('SUBSCRIBED');
  channel.sync({});
  const shown = () => channel.tracked.map(({ ts }) => ts);
  for (const ts of [1, 2, 3, 4, 5, 6]) track({ ...HERE, ts });
  expect(shown()).toEqual([1, 2, 3, 4]);
  track({ ...HERE, lat: null, lon: null, ts: 7 });
  expect(shown()).toEqual([1, 2, 3, 4, 7]);
  track({ ...HERE, ts: 8 });
  await vi.advanceTimersByTimeAsync(29_000);
  look(Date.now());
  expect(shown()).toHaveLength(5);
  await vi.advanceTimersByTimeAsync(1000);
  look(Date.now());
  look(Date.now());
  expect(shown()).toEqual([1, 2, 3, 4, 7, 8]);
});

describe('a connection that breaks', () => {
  it('shows the phone again when it is back', async () => {
    const { channel, track } = await join();
    channel.report('SUBSCRIBED');
    channel.sync({});
    track(HERE);
    channel.report('CHANNEL_ERROR');
    expect(listener.onError).toHaveBeenLastCalledWith('channel_error');
    track({ ...HERE, ts: 2 });
    channel.report('SUBSCRIBED');
    expect(channel.tracked.map(({ ts }) => ts)).toEqual([1, 2]);
    expect(listener.onRecover).toHaveBeenCalledTimes(2);
  });

  it('is replaced after half a minute of silence, whatever the old one still says', async () => {
    const { channel, track, look } = await join();
    channel.report('SUBSCRIBED');
    channel.sync({});
    track(HERE);
    await vi.advanceTimersByTimeAsync(60_000);
    look(Date.now());
    expect(backend.channels).toHaveLength(1);

    channel.isSilent = true;
    track(HERE);
    look(Date.now() + 29_000);
    expect(backend.channels).toHaveLength(1);
    look(Date.now() + 30_000);
    await vi.advanceTimersByTimeAsync(0);
    expect(listener.onError).toHaveBeenLastCalledWith('channel_error');
    expect(channel.isRemoved).toBe(true);

    const [, next] = backend.channels;
    channel.report('SUBSCRIBED');
    expect(listener.onRecover).toHaveBeenCalledTimes(1);
    next!.report('SUBSCRIBED');
    expect(next!.tracked).toEqual([HERE]);
  });
});
