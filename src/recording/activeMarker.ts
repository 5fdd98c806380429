import { finite } from '@/core/numbers';
import { keyValue } from '@/platform/keyValue';

/** Names the running recording, so that the next run of the app can go on with it. */
export type ActiveRecordingMarker = { id: string; activity: string; startedAtMs: number; path: string };

export const ACTIVE_KEY = 'kelvaron.recording.active';

/** Null when no recording runs, or its marker cannot be read or understood. */
export async function readActiveMarker(): Promise<ActiveRecordingMarker | null> {
  try {
    const marker = JSON.parse((await keyValue.get(ACTIVE_KEY)) ?? 'null');
    return finite(marker?.startedAtMs) !== null && typeof marker.path === 'string' ? marker : null;
  } catch {
    return null;
  }
}

export const writeActiveMarker = (marker: ActiveRecordingMarker): Promise<void> => keyValue.set(ACTIVE_KEY, JSON.stringify(marker));

/** Never fails: a marker that stays behind names a recording that has ended, and is not followed. */
export const removeActiveMarker = (): Promise<void> => keyValue.remove(ACTIVE_KEY).catch(() => {});

export async function clearMarkerFor(path: string): Promise<void> {
  const marker = await readActiveMarker();
  if (!marker || marker.path === path) await removeActiveMarker();
}
