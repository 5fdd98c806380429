import { useEffect, useMemo } from 'react';
import type { BakedRun } from '@/core/route';
import { patchTube } from '../shaders/tube';
import { buildRouteTube } from '../terrain/routeTube';

type RoutesProps = { runs: readonly BakedRun[]; selected: number | null; vexag: number };

/** The peak's ski routes as glowing lines on the ground, in the colours of their difficulty. Beside the selected one the others fade. */
export function Routes({ runs, selected, vexag }: RoutesProps) {
  const tubes = useMemo(() => runs.map((run) => buildRouteTube(run, vexag)), [runs, vexag]);
  useEffect(
    () => () => {
      for (const tube of tubes) tube?.geom.dispose();
    },
    [tubes],
  );
  return tubes.map((tube, index) => {
    if (!tube) return null;
    const { geom, color } = tube;
    const faded = selected !== null && selected !== index;
    return (
      <mesh key={geom.uuid} geometry={geom}>
        <meshStandardMaterial
          // The shader depends on it.
          key={faded ? 'faded' : 'full'}
          transparent={faded}
          opacity={faded ? 0.4 : 1}
          color={color}
          emissive={color}
          emissiveIntensity={1.7}
          roughness={0.4}
          toneMapped={false}
          onBeforeCompile={patchTube}
        />
      </mesh>
    );
  });
}
