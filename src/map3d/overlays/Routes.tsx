import { useEffect, useMemo } from 'react';
import type { BakedRun } from '@/core/route';
import { patchTube } from '../shaders/tube';
import { buildRouteTube, type RouteTube } from '../terrain/routeTube';

/** The peak's ski routes as glowing lines on the ground, in the colours of their difficulty. */
export function Routes({ runs, vexag }: { runs: readonly BakedRun[]; vexag: number }) {
  const tubes = useMemo(() => runs.flatMap((run): RouteTube[] | RouteTube => buildRouteTube(run, vexag) ?? []), [runs, vexag]);
  useEffect(
    () => () => {
      for (const { geom } of tubes) geom.dispose();
    },
    [tubes],
  );
  return tubes.map(({ geom, color }) => (
    <mesh key={geom.uuid} geometry={geom}>
      <meshStandardMaterial
        color={color}
        emissive={color}
        emissiveIntensity={1.7}
        roughness={0.4}
        toneMapped={false}
        onBeforeCompile={patchTube}
      />
    </mesh>
  ));
}
