import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { accountDataTaskMayRun } from '@/core/account/accountDeletion';
import { accountQueue } from '@/core/account/accountQueue';
import { isPlace } from '@/core/geo';
import { isRecord } from '@/core/json';
import { readStoredRecord } from '@/core/storedData';
import { inUserLanguage } from '@/core/text/userLanguage';
import { keyValue } from '@/platform/keyValue';
import { location } from '@/platform/location';
import { tasks } from '@/platform/tasks';
import { BG_NOTE_EXPLORE, BG_NOTICE_COLOUR, BG_NOTICE_TITLE } from '../background/backgroundNotice';
import { cellCentre, cellId, type ExploredCell } from './exploredCells';

// The explored map's own recorder: a frugal background task that marks the cells its owner passes through on any day.
// It keeps no track and no times beyond the day.

const TASK = 'kelvaron-passive-trail';
const ENABLED_KEY = 'kelvaron.ruder.enabled.v1';
const CELLS_KEY = 'kelvaron.ruder.cells.v1';
/** Less accurate positions may lie several cells away. */
const MAX_ACCURACY_M = 500;

/** A cell as it is stored: its centre, the number of days it was seen on, and the last of them in UTC. */
type ExploredCellRecord = { lon: number; lat: number; w: number; last: string };

/** Set by an account deletion until the recorder is turned on again: nothing may write cells. */
let tornDown = false;
/** This run of the app has started the task, which runs since then with its service. */
let startedNow = false;
const starts = new Set<Promise<unknown>>();
const batchInTurn = accountQueue();

tasks.define(TASK, async ({ error, locations }) => {
  if (error || !locations || !(await accountDataTaskMayRun())) return;
  const usable = locations.filter(({ coords }) => (coords.accuracy ?? 0) <= MAX_ACCURACY_M);
  await recordFixes(usable.map(({ coords, timestamp }) => ({ lat: coords.latitude, lon: coords.longitude, t: timestamp })));
});

/** Counts the fixes into the stored cells. A batch whose cells cannot be read or written is lost; the seasons before it are not. */
export const recordFixes = (fixes: readonly { lat: number; lon: number; t: number }[]): Promise<void> =>
  batchInTurn(async ({ read, write }) => {
    if (fixes.length === 0 || tornDown) return;
    const cells = cellsIn(await read(CELLS_KEY));
    for (const { lat, lon, t } of fixes) {
      if (!Number.isFinite(lat) || !Number.isFinite(lon)) continue;
      const day = new Date(t).toISOString().slice(0, 10);
      const id = cellId(lat, lon);
      const cell = cells[id];
      if (!cell) {
        const [centreLon, centreLat] = cellCentre(lat, lon);
        cells[id] = { lon: centreLon, lat: centreLat, w: 1, last: day };
      } else if (cell.last !== day) {
        cell.w += 1;
        cell.last = day;
      }
    }
    await write(CELLS_KEY, JSON.stringify(cells));
  }).catch(() => {});

export const listVisitedCells = (): Promise<ExploredCell[]> =>
  batchInTurn(async ({ read }) =>
    Object.values(cellsIn(await read(CELLS_KEY))).map(({ lon, lat, w }): ExploredCell => [lon, lat, w]),
  ).catch(() => []);

/** Turns the recorder on; false when it did not start or the choice could not be stored. */
export function startPassive(): Promise<boolean> {
  const start = startUpdates().catch(() => false);
  starts.add(start);
  return start.finally(() => starts.delete(start));
}

async function startUpdates(): Promise<boolean> {
  const token = beginAccountDataOperation();
  const stillWanted = () => canCommitAccountDataOperation(token);
  if (!stillWanted()) return false;
  const { precise } = await location.askPermission();
  if (!precise || !stillWanted()) return false;
  tornDown = false;
  await tasks.start(TASK, {
    accuracy: 'balanced',
    // Even at driving speed, one fix a cell.
    intervalMs: 30_000,
    distanceM: 300,
    deferredDistanceM: 500,
    deferredMs: 300_000,
    pausesAutomatically: true,
    showsIndicator: false,
    notice: { title: BG_NOTICE_TITLE, body: inUserLanguage(BG_NOTE_EXPLORE), colour: BG_NOTICE_COLOUR },
  });
  startedNow = true;
  if (!stillWanted()) {
    await stopUpdates();
    return false;
  }
  await keyValue.set(ENABLED_KEY, '1');
  return true;
}

export async function stopPassive(): Promise<void> {
  const token = beginAccountDataOperation();
  if (token === null) return;
  await stopUpdates().catch(() => {});
  if (canCommitAccountDataOperation(token)) await keyValue.set(ENABLED_KEY, '0').catch(() => {});
}

/**
 * Whether the recorder runs, with or without positions that are of use to it: whatever runs can be turned off. Once the
 * permission has ended, as one given for this time only does, the system still knows the task, which no longer runs.
 */
export const isPassiveOn = async (): Promise<boolean> => {
  try {
    return (await tasks.isRunning(TASK)) && (await location.permission()).granted;
  } catch {
    return false;
  }
};

/** Whether its owner left the recorder on. */
export const wasEnabled = (): Promise<boolean> =>
  keyValue.get(ENABLED_KEY).then(
    (stored) => stored === '1',
    () => false,
  );

/**
 * At the start of the app. A task that seems to run is started too: after a restart the system brings it back without the
 * service that lets it work while the screen is off. The app's root can also be mounted anew while a tour is recorded, whose
 * notice another start would replace.
 */
export async function rearmPassiveIfEnabled(): Promise<void> {
  if (startedNow) return;
  const token = beginAccountDataOperation();
  if ((await wasEnabled()) && canCommitAccountDataOperation(token)) await startPassive();
}

export async function stopPassiveForAccountDeletion(): Promise<void> {
  tornDown = true;
  await Promise.all([...starts, batchInTurn(async () => {})]);
  await stopUpdates();
  if (await tasks.isRunning(TASK)) throw new Error('passive location task is still running');
}

async function stopUpdates(): Promise<void> {
  startedNow = false;
  if (await tasks.isRunning(TASK)) await tasks.stop(TASK);
}

const isCell = (stored: unknown): stored is ExploredCellRecord => isRecord(stored) && isPlace(stored) && typeof stored.w === 'number';

const cellsIn = (text: string | null): Record<string, ExploredCellRecord> => readStoredRecord(CELLS_KEY, text, isCell);
