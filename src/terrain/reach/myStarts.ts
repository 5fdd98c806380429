import { useSyncExternalStore } from 'react';
import { accountDataWritesAllowed } from '@/core/account/accountData';
import { type AccountStorage, accountQueue } from '@/core/account/accountQueue';
import { oneOf } from '@/core/json';
import { valueStore } from '@/core/store';
import { readStoredRecord } from '@/core/storedData';
import { listeners } from '@/platform/listeners';

/** Where the user starts from at one peak: a parking place, the route's own start, or where they stood. */
export type MyStart = { lon: number; lat: number; label: string; kind: (typeof KINDS)[number] };
const KINDS = ['parking', 'gps', 'route'] as const;

const KEY = 'kelvaron.myStart.v1';

const starts = valueStore<Readonly<Record<string, MyStart>>>({});
/** Peaks whose start was set or cleared before the stored ones could be read. Null once they have been. */
let changedBeforeRead: Set<string> | null = new Set();
const inTurn = accountQueue();
const changes = listeners<void>();

/** Tells of every start point that is set or cleared, before anybody reads it. */
export const onStartChosen = changes.add;

function replaceStarts(next: Readonly<Record<string, MyStart>>): void {
  changes.tell();
  starts.set(next);
}

export const myStart = (areaId: string): MyStart | null => starts.get()[areaId] ?? null;
export const useMyStartPoint = (areaId: string): MyStart | null => useSyncExternalStore(starts.subscribe, () => myStart(areaId));

/** Loads the start points. When they cannot be read, they are read again before the next one is written. */
export async function hydrateMyStarts(): Promise<void> {
  await inTurn(readStored).catch(() => {});
}

async function readStored({ read }: AccountStorage): Promise<void> {
  if (!changedBeforeRead) return;
  const text = await read(KEY);
  const merged = readStoredRecord(KEY, text, isMyStart);
  for (const areaId of changedBeforeRead) {
    const set = myStart(areaId);
    if (set) merged[areaId] = set;
    else delete merged[areaId];
  }
  changedBeforeRead = null;
  starts.set(merged);
}

function isMyStart(value: unknown): value is MyStart {
  const { lon, lat, label, kind } = Object(value) as Partial<MyStart>;
  return typeof lon === 'number' && typeof lat === 'number' && typeof label === 'string' && oneOf(KINDS, kind) !== null;
}

/** Sets a peak's start point, or clears it with null. */
export function setMyStart(areaId: string, start: MyStart | null): void {
  if (!accountDataWritesAllowed()) return;
  changedBeforeRead?.add(areaId);
  const { [areaId]: _replaced, ...others } = starts.get();
  replaceStarts(start ? { ...others, [areaId]: start } : others);
  // A failed write costs the choice at the next start, not now.
  inTurn(writeAll).catch(() => {});
}

async function writeAll(storage: AccountStorage): Promise<void> {
  await readStored(storage);
  await storage.write(KEY, JSON.stringify(starts.get()));
}

export function resetMyStartsForAccountDeletion(): void {
  changedBeforeRead = null;
  replaceStarts({});
}
