import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { jsonOf } from '@/core/json';
import { keyValue } from '@/platform/keyValue';
import { serialQueue } from '@/platform/queue';
import type { Track } from '@/recording/track/trackTypes';
import { indexOrEmpty, parseIndex, summarise, type TourSummary, withoutTour, withTour } from './logbookIndex';
import { isWholeStoredTrack, readStoredTrack } from './logbookRecord';

// Every tour has an entry of its own, and these entries are the logbook. The index beside them only spares lists the reading
// of every fix: whatever it lacks, because the app was killed between two writes or the store was full, is made again from
// the entries at the next reading. Early versions kept all tours in one array under the index's key; it is split up here.

const INDEX_KEY = 'kelvaron.tracks.v1';
const TOUR_PREFIX = `${INDEX_KEY}:`;

export type Logbook = {
  /** Newest start first. */
  tours: TourSummary[];
  /** Ids of stored tours whose records are damaged beyond showing. They can still be deleted. */
  unreadable: string[];
};

export const newTrackId = (startedAtMs: number): string =>
  `trk-${startedAtMs.toString(36)}-${Math.floor(startedAtMs % 100_000).toString(36)}`;

/** All tours without their fixes; null when the logbook cannot be read. */
export const readLogbook = (): Promise<Logbook | null> =>
  guarded(null, async (token) => {
    const { summaries } = await inTurn(() => summariseStoredTours(token));
    return {
      tours: [...summaries.values()].flatMap((tour) => tour ?? []).sort(newestFirst),
      unreadable: [...summaries].flatMap(([id, tour]) => (tour ? [] : id)),
    };
  });

/** One tour with its fixes; null when it cannot be read or is not there. */
export const readTrack = (id: string): Promise<Track | null> =>
  guarded(null, async () => {
    const record = (await readEntry(id)) ?? recordsOfOldForm(await keyValue.get(INDEX_KEY)).get(id);
    return readStoredTrack(id, record);
  });

/**
 * All tours with all their fixes, newest start first; null when the logbook cannot be read. After a few seasons these are
 * hundreds of megabytes in memory: whoever can do with summaries should use `readLogbook`.
 */
export const readTracks = (): Promise<Track[] | null> =>
  guarded(null, async (token) => {
    const { summaries, unsplit } = await inTurn(() => summariseStoredTours(token));
    const tracks: Track[] = [];
    for (const id of summaries.keys()) {
      const track = readStoredTrack(id, (await readEntry(id)) ?? unsplit?.get(id));
      if (track) tracks.push(track);
    }
    return tracks.sort(newestFirst);
  });

export const listTracks = async (): Promise<Track[]> => (await readTracks()) ?? [];

/** Stores a tour, or replaces the one of the same id unless that one is damaged; false when it is not stored. */
export const saveTrack = (track: Track): Promise<boolean> =>
  guarded(false, (token) =>
    inTurn(async () => {
      const { index, unsplit } = await openStoredTours(token);
      const before = (await readEntry(track.id)) ?? unsplit?.get(track.id);
      if (before !== undefined && !isWholeStoredTrack(before)) return false;

      // A summary goes before its tour changes, so that none can outlive a kill between the two writes.
      const others = withoutTour(index, track.id);
      if (others !== index) await write(token, INDEX_KEY, others);
      await write(token, TOUR_PREFIX + track.id, JSON.stringify(track));
      if (!unsplit) await writeIndex(token, withTour(others, track.id, summarise(track)));
      return true;
    }),
  );

/** Deletes a tour; false when it is still there. */
export const removeTrack = (id: string): Promise<boolean> =>
  guarded(false, (token) =>
    inTurn(async () => {
      const { index, unsplit } = await openStoredTours(token);
      if (unsplit || !canCommitAccountDataOperation(token)) return false;
      await keyValue.remove(TOUR_PREFIX + id);
      await writeIndex(token, withoutTour(index, id));
      return true;
    }),
  );

export const deleteTrack = async (id: string): Promise<void> => {
  await removeTrack(id);
};

type StoredTours = {
  /** Ids of the tours that have an entry. */
  ids: Set<string>;
  /** May lack some of them, and still name tours that are gone. */
  index: string;
  /** Tours of the one-array form while there is no room to split it. The index's key is taken then. */
  unsplit: Map<string, unknown> | null;
};

/** Whatever writes or mends the index goes through here, one step after another. */
const inTurn = serialQueue();

async function openStoredTours(token: AccountDataToken): Promise<StoredTours> {
  const stored = await keyValue.get(INDEX_KEY);
  const keys = await keyValue.keys();
  const ids = new Set(keys.filter((key) => key.startsWith(TOUR_PREFIX)).map((key) => key.slice(TOUR_PREFIX.length)));

  const old = recordsOfOldForm(stored);
  if (old.size > 0) {
    // Moved by a split that was cut short, or saved anew since.
    for (const id of ids) old.delete(id);
    if (!(await split(token, old))) return { ids, index: indexOrEmpty(null), unsplit: old };
    for (const id of old.keys()) ids.add(id);
  }
  return { ids, index: indexOrEmpty(stored), unsplit: null };
}

/** A summary of every tour, null for a damaged one; those that the index lacks are made and stored. */
async function summariseStoredTours(
  token: AccountDataToken,
): Promise<{ summaries: Map<string, TourSummary | null>; unsplit: StoredTours['unsplit'] }> {
  const { ids, unsplit, ...stored } = await openStoredTours(token);
  const summaries = new Map([...parseIndex(stored.index)].filter(([id]) => ids.has(id)));
  for (const [id, record] of unsplit ?? []) summaries.set(id, summariseRecord(id, record));
  let { index } = stored;
  for (const id of ids) {
    if (summaries.has(id)) continue;
    const summary = summariseRecord(id, await readEntry(id));
    summaries.set(id, summary);
    index = withTour(index, id, summary);
    // At once, so that a kill costs one summary and not all.
    if (!unsplit) await writeIndex(token, index);
  }
  return { summaries, unsplit };
}

/** Gives every tour of the one-array form an entry and frees the index's key; false when there is no room for it. */
async function split(token: AccountDataToken, records: ReadonlyMap<string, unknown>): Promise<boolean> {
  const copied: string[] = [];
  try {
    for (const [id, record] of records) {
      await write(token, TOUR_PREFIX + id, JSON.stringify(record));
      copied.push(TOUR_PREFIX + id);
    }
    await write(token, INDEX_KEY, indexOrEmpty(null));
    return true;
  } catch {
    // Half a copy would only take the room of the next tour.
    await keyValue.removeMany(copied).catch(() => {});
    return false;
  }
}

/** The tours of the one-array form, as they stand; none when the text is an index. */
function recordsOfOldForm(stored: string | null): Map<string, unknown> {
  const records = new Map<string, unknown>();
  if (!stored || stored.startsWith('{')) return records;
  const list = jsonOf(stored);
  // Nothing is thrown away: text that is no list is kept as one damaged tour, and records without an id get one.
  if (!Array.isArray(list)) return records.set('old-logbook', stored);
  list.forEach((record, i) => {
    const id: unknown = record?.id;
    records.set(typeof id === 'string' && !records.has(id) ? id : `old-${i}`, record);
  });
  return records;
}

function summariseRecord(id: string, record: unknown): TourSummary | null {
  const track = readStoredTrack(id, record);
  return track && summarise(track);
}

/** Undefined when the tour has no entry. */
async function readEntry(id: string): Promise<unknown> {
  const text = await keyValue.get(TOUR_PREFIX + id);
  return text === null ? undefined : jsonOf(text);
}

/** A failed write is no loss: the next reading makes up for it. */
const writeIndex = (token: AccountDataToken, index: string): Promise<void> => write(token, INDEX_KEY, index).catch(() => {});

async function write(token: AccountDataToken, key: string, text: string): Promise<void> {
  if (!canCommitAccountDataOperation(token)) throw new Error('the account is being deleted');
  await keyValue.set(key, text);
}

/** Runs an account-data operation that answers `failure` whenever it could not do its work. */
async function guarded<Result>(failure: Result, work: (token: AccountDataToken) => Promise<Result>): Promise<Result> {
  const token = beginAccountDataOperation();
  if (token === null) return failure;
  try {
    const result = await work(token);
    return canCommitAccountDataOperation(token) ? result : failure;
  } catch {
    return failure;
  }
}

const newestFirst = (a: { startedAt: number }, b: { startedAt: number }): number => b.startedAt - a.startedAt;
