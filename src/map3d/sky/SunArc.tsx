import { useEffect, useMemo } from 'react';
import { CatmullRomCurve3, TubeGeometry, Vector3 } from 'three';
import type { Pair } from '@/terrain/terrainMeta';
import { powderWhen, solarAltAz, towardsSun } from './sun';

const FIRST_H = 7;
const LAST_H = 17.5;
const STEP_H = 0.25;
const BEAD_HOURS = [8, 9, 10, 11, 12, 13, 14, 15, 16];
/** The sun may be seen a little below the horizon. */
const LOWEST_ALT = -0.01;

/** The sun's way over the mountain on the day of a powder month, on the `SunShell`; beads mark the full hours. */
export function SunArc({ center: [lon, lat], month }: { center: Pair; month: number }) {
  const { arc, beads } = useMemo(() => {
    const seenAt = (hours: readonly number[]) =>
      hours.flatMap((hour) => {
        const position = solarAltAz(lat, lon, powderWhen(month, hour));
        const { x, y, z } = towardsSun(position);
        return position.alt > LOWEST_ALT ? new Vector3(x, y, z) : [];
      });
    const way = seenAt(Array.from({ length: (LAST_H - FIRST_H) / STEP_H + 1 }, (_, step) => FIRST_H + step * STEP_H));
    return { arc: way.length < 2 ? null : new TubeGeometry(new CatmullRomCurve3(way), 64, 0.0073, 6), beads: seenAt(BEAD_HOURS) };
  }, [lon, lat, month]);
  useEffect(() => () => arc?.dispose(), [arc]);
  return (
    arc && (
      <>
        <mesh geometry={arc}>
          <meshBasicMaterial color="#ffd27a" toneMapped={false} fog={false} />
        </mesh>
        {beads.map((bead) => (
          <mesh key={bead.x} position={bead}>
            <sphereGeometry args={[0.0127, 8, 6]} />
            <meshBasicMaterial color="#ffe9c0" toneMapped={false} fog={false} />
          </mesh>
        ))}
      </>
    )
  );
}
