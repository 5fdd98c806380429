import { useEffect, useState } from 'react';
import type { MapHandoffSlot, MapViewHandoff } from './viewHandoff';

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
