import { fieldsOf } from '@/core/json';
import { finite } from '@/core/numbers';
import { keyValue } from '@/platform/keyValue';

/** Names the running recording, so that the next run of the app can go on with it. */
export type ActiveRecordingMarker = { id: string; activity: string; startedAtMs: number; path: string };

export const ACTIVE_KEY = 'kelvaron.recording.active';

/** Null when no recording runs, or its marker makes no sense. */
export async function readActiveMarker(): Promise<ActiveRecordingMarker | null> {
  const marker = fieldsOf(await keyValue.get(ACTIVE_KEY));
  return finite(marker.startedAtMs) !== null && typeof marker.path === 'string' ? (marker as ActiveRecordingMarker) : null;
}

export const writeActiveMarker = (marker: ActiveRecordingMarker): Promise<void> => keyValue.set(ACTIVE_KEY, JSON.stringify(marker));

/** Never fails: a marker that stays behind names a recording that has ended, and is not followed. */
export const removeActiveMarker = (): Promise<void> => keyValue.remove(ACTIVE_KEY).catch(() => {});

export async function clearMarkerFor(path: string): Promise<void> {
  const marker = await readActiveMarker().catch(() => null);
  if (!marker || marker.path === path) await removeActiveMarker();
}
