import { _roots, useFrame } from '@react-three/fiber';
import { useRef } from 'react';

/** What the graphics memory held at the last drawn frame; `progs` is -1 when unknown, `at` the wall clock. */
export const gpuStat = { roots: 0, geoms: 0, texs: 0, progs: -1, at: 0 };

export function GpuProbe() {
  const logged = useRef(false);
  useFrame(({ gl: { info } }) => {
    gpuStat.roots = _roots.size;
    gpuStat.geoms = info.memory.geometries;
    gpuStat.texs = info.memory.textures;
    gpuStat.progs = info.programs?.length ?? -1;
    gpuStat.at = Date.now();
    if (logged.current) return;
    logged.current = true;
    const { roots, geoms, texs, progs } = gpuStat;
    console.log(`[judge] gpu roots=${roots} geoms=${geoms} texs=${texs} progs=${progs}`);
  });
  return null;
}
