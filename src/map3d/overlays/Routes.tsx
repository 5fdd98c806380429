import { useEffect, useMemo } from 'react';
import type { BakedRun } from '@/core/route';
import { patchTube } from '../shaders/tube';
import { buildRouteTube } from '../terrain/routeTube';

/** The peak's ski routes as glowing lines on the ground, in the colours of their difficulty. */
export function Routes({ runs, vexag }: { runs: readonly BakedRun[]; vexag: number }) {
  const tubes = useMemo(() => runs.map((run) => buildRouteTube(run, vexag)), [runs, vexag]);
  useEffect(
    () => () => {
      for (const tube of tubes) tube?.geom.dispose();
    },
    [tubes],
  );
  return tubes.map(
    (tube) =>
      tube && (
        <mesh key={tube.geom.uuid} geometry={tube.geom}>
          <meshStandardMaterial
            color={tube.color}
            emissive={tube.color}
            emissiveIntensity={1.7}
            roughness={0.4}
            toneMapped={false}
            onBeforeCompile={patchTube}
          />
        </mesh>
      ),
  );
}
