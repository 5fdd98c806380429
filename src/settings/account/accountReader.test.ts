import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type AccountSnapshot, createAccountReader } from './accountReader';

const AKI = { id: 'aki', anonymous: false };
const BEN = { id: 'ben', anonymous: false };
const load = vi.fn();
let seen: AccountSnapshot[];
let reader: ReturnType<typeof createAccountReader>;

beforeEach(() => {
  seen = [];
  load.mockReset().mockResolvedValue(AKI);
  reader = createAccountReader(load, (snapshot) => seen.push(snapshot));
});

it('reads only between start and stop, and drops what comes late', async () => {
  expect(await reader.refresh()).toBeUndefined();
  const starting = reader.start();
  reader.stop();
  expect(await starting).toBeUndefined();
  expect(seen).toEqual([{ user: null, loading: true, failed: false }]);

  expect(await reader.start()).toBe(AKI);
  expect(seen.at(-1)).toEqual({ user: AKI, loading: false, failed: false });
});

it('lets the newest of several readings win', async () => {
  const answers = [BEN, AKI].map((user) => Promise.resolve(user));
  load.mockImplementation(() => answers.pop());
  const first = reader.start();
  expect([await reader.refresh(), await first]).toEqual([BEN, undefined]);
});

it('keeps the last account through a failure', async () => {
  await reader.start();
  load.mockRejectedValue(new Error('no signal'));
  await reader.refresh();
  expect(seen.at(-1)).toEqual({ user: AKI, loading: false, failed: true });
});

describe('another account', () => {
  it.each([
    ['another person', AKI, BEN],
    ['somebody after nobody', null, BEN],
    ['nobody after somebody', AKI, null],
  ])('is a failure when it comes unannounced: %s', async (_, first, second) => {
    load.mockResolvedValue(first);
    await reader.start();
    load.mockResolvedValue(second);
    expect(await reader.refresh()).toBeUndefined();
    expect(seen.at(-1)).toEqual({ user: null, loading: false, failed: true });
  });

  it('is welcome after a sign-in, and empties the screen until it is read', async () => {
    await reader.start();
    const late = reader.refresh();
    reader.authChanged('ben');
    expect(seen.at(-1)).toEqual({ user: null, loading: true, failed: false });
    expect(await late).toBeUndefined();
    load.mockResolvedValue(BEN);
    expect(await reader.refresh()).toBe(BEN);

    reader.authChanged(null);
    expect(seen.at(-1)).toEqual({ user: null, loading: false, failed: false });
    load.mockResolvedValue(null);
    expect(await reader.refresh()).toBeNull();
  });

  it('is no news when the session was only renewed', async () => {
    await reader.start();
    const { length } = seen;
    reader.authChanged('aki');
    expect(seen).toHaveLength(length);
  });
});
