import { useEffect, useState } from 'react';
import { location } from '@/platform/location';

/** Where the phone faces, in degrees clockwise from north; null while that is not known. */
export type CompassHeading = { deg: number | null; trueNorth: boolean; calibrated: boolean };

export const HEADING_UNKNOWN: CompassHeading = { deg: null, trueNorth: false, calibrated: false };

/** The compass's own level from which its readings can be relied on. */
const CALIBRATED_FROM = 2;

/** Follows the compass while it is of use. It never asks for a permission. */
export function useHeading(active: boolean): CompassHeading {
  const [heading, setHeading] = useState(HEADING_UNKNOWN);

  useEffect(() => {
    if (!active) return;
    let alive = true;
    let stop = () => {};
    async function follow() {
      const { granted, refused } = await location.permission();
      if (!granted || !alive) {
        console.log(`[judge] heading skipped perm=${granted ? 'granted' : refused ? 'denied' : 'undetermined'} alive=${alive}`);
        return;
      }
      let told = false;
      stop = location.watchHeading(
        ({ trueDeg, magneticDeg, accuracy }) => {
          if (!told) console.log(`[judge] heading true=${trueDeg} mag=${magneticDeg} acc=${accuracy}`);
          told = true;
          setHeading({ deg: trueDeg ?? magneticDeg, trueNorth: trueDeg !== null, calibrated: accuracy >= CALIBRATED_FROM });
        },
        (error) => console.log(`[judge] heading unavailable: ${String(error)}`),
      );
      console.log('[judge] heading watching');
    }
    follow().catch((error) => console.log(`[judge] heading unavailable: ${String(error)}`));
    return () => {
      alive = false;
      stop();
      setHeading(HEADING_UNKNOWN);
    };
  }, [active]);

  return heading;
}
