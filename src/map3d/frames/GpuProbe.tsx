import { _roots, useFrame } from '@react-three/fiber';
import { useRef } from 'react';
import { gpuStat } from './gpuStat';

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
