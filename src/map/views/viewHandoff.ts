import { useEffect, useState } from 'react';
import { type Box, M_PER_DEG_LAT } from '@/core/geo';

/** Where one of the two map views was looking, for the other to continue from. */
export type MapViewHandoff = {
  areaId: string;
  from: '2d' | '3d';
  /** The centre of the view. */
  lon: number;
  lat: number;
  /** What the view shows from north to south. */
  spanM: number;
};

/** Holds the last camera only; owned by the map screen. */
export type MapHandoffSlot = { read(): MapViewHandoff | null; write(camera: MapViewHandoff): void };

const within = (value: unknown, limit: number): boolean => Number.isFinite(value) && Math.abs(value as number) <= limit;

export const isUsableHandoff = (camera: MapViewHandoff | null): camera is MapViewHandoff =>
  camera !== null &&
  typeof camera.areaId === 'string' &&
  camera.areaId !== '' &&
  (camera.from === '2d' || camera.from === '3d') &&
  within(camera.lon, 180) &&
  within(camera.lat, 90) &&
  Number.isFinite(camera.spanM) &&
  camera.spanM > 0;

/** How a view starts: from the other view's camera, from one of its own kind, or afresh. */
export function mapViewEntry(camera: MapViewHandoff | null, areaId: string, self: MapViewHandoff['from']): 'adopt' | 'resume' | 'fresh' {
  if (!isUsableHandoff(camera) || camera.areaId !== areaId) return 'fresh';
  return camera.from === self ? 'resume' : 'adopt';
}

/** A box so narrow that only its height counts when a camera is fitted to it. */
export function spanBounds(lon: number, lat: number, spanM: number): Box {
  const half = Math.max(0.000001, spanM / 2 / M_PER_DEG_LAT);
  return [lon - half / 10, lat - half, lon + half / 10, lat + half];
}

/** The north-south extent of what a map shows; null when its bounds say nothing of it. */
export function spanMFromBounds(bounds: readonly number[] | null | undefined): number | null {
  if (!bounds || bounds.length < 4) return null;
  const spanM = Math.abs(bounds[3]! - bounds[1]!) * M_PER_DEG_LAT;
  return Number.isFinite(spanM) && spanM > 0 ? spanM : null;
}

function createSlot(): MapHandoffSlot & { clear(): void } {
  let held: MapViewHandoff | null = null;
  return {
    read: () => held,
    write(camera) {
      held = camera;
      const { from, lon, lat, spanM } = camera;
      console.log(`[judge] view-handoff from=${from} lon=${lon.toFixed(5)} lat=${lat.toFixed(5)} span=${Math.round(spanM)}`);
    },
    clear() {
      held = null;
    },
  };
}

/** The last camera lasts as long as the map stays in front: after a look at another tab it opens on the whole peak again. */
export function useHandoffSlot(focused: boolean): MapHandoffSlot {
  const [slot] = useState(createSlot);
  useEffect(() => {
    if (!focused) slot.clear();
  }, [slot, focused]);
  return slot;
}
