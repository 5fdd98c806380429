import { useFrame, useThree } from '@react-three/fiber';
import { useEffect, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { type AmbientLight, Color, type DirectionalLight, type HemisphereLight } from 'three';
import { motion } from '@/platform/motion';
import type { Pair } from '@/terrain/terrainMeta';
import { invalidateMapFrame } from '../frames/invalidation';
import { beforeSunrise, DAWN_S, DAWN_WAIT_S, dawn, shownSun } from './dawn';
import { sunDir } from './sun';

export const SUN_TINT_LOW = '#ffb22e';
export const SUN_TINT_HIGH = '#fff0c8';

export type LightLevels = { dir: number; hemi: number; amb: number };
const DARK: LightLevels = { dir: 0.05, hemi: 0.3, amb: 0.03 };

type LightsProps = {
  levels: LightLevels;
  /** Of the sun's light. */
  tint: Color;
  /** Of the light from the sky, and of what the ground sends back. */
  skyColour: Color;
  groundColour: Color;
  center: Pair;
  whenMs: number;
  radiusM: number;
  /** The ground has its colours, or will not get any. */
  ready: boolean;
  shadows: boolean;
  ultra: boolean;
};

const LOW_TINT = new Color(SUN_TINT_LOW);

/** Sun and sky. They rise with the first picture; weather that arrives meanwhile only changes where they rise to. */
export function Lights(props: LightsProps) {
  const { levels, tint, skyColour, groundColour, center, whenMs, radiusM, ready, shadows, ultra } = props;
  const { gl } = useThree();
  const sun = useRef<DirectionalLight>(null);
  const sky = useRef<HemisphereLight>(null);
  const ambient = useRef<AmbientLight>(null);
  const rise = useRef({ waitedS: 0, shownS: 0, fromMs: 0 }).current;

  /** `share` is how far the light has come up, 0 to 1. */
  function shine(share: number, atMs: number) {
    const between = (name: keyof LightLevels) => DARK[name] + (levels[name] - DARK[name]) * share;
    const { x, y, z } = sunDir(center[1], center[0], atMs);
    shownSun.set(x, y, z);
    sun.current!.position.copy(shownSun).multiplyScalar(3 * radiusM);
    sun.current!.color.lerpColors(LOW_TINT, tint, share);
    sun.current!.intensity = between('dir');
    sky.current!.intensity = between('hemi');
    ambient.current!.intensity = between('amb');
    if (shadows) gl.shadowMap.needsUpdate = true;
  }

  const mapSize = ultra ? 4096 : 2048;
  const adjust = useEffectEvent(() => {
    if (shadows) console.log(`[judge] shadow-map size=${mapSize}`);
    if (dawn.revealed) shine(1, whenMs);
    else if (rise.shownS === 0) shine(0, whenMs);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: everything that the light depends on, and nothing else
  useLayoutEffect(adjust, [levels, whenMs, shadows, ultra]);

  const showAtOnce = useEffectEvent(() => {
    if (dawn.revealed) return;
    dawn.revealed = true;
    shine(1, whenMs);
    invalidateMapFrame();
  });
  useEffect(() => {
    let mounted = true;
    motion.isReduced().then(
      (reduced) => {
        if (mounted && reduced) showAtOnce();
      },
      () => {},
    );
    return () => {
      mounted = false;
    };
  }, []);

  useFrame((_, stepS) => {
    if (dawn.revealed) return;
    if (rise.shownS === 0) {
      rise.waitedS += stepS;
      if (!ready && rise.waitedS <= DAWN_WAIT_S) return;
      rise.fromMs = beforeSunrise(center, whenMs);
    }
    rise.shownS += stepS;
    const share = 1 - (1 - Math.min(1, rise.shownS / DAWN_S)) ** 3;
    shine(share, rise.fromMs + (whenMs - rise.fromMs) * share);
    if (share < 1) return;
    dawn.revealed = true;
    console.log('[judge] dawn-reveal done (sun-sweep)');
  });

  const reachM = 1.45 * radiusM;
  return (
    <>
      <hemisphereLight ref={sky} color={skyColour} groundColor={groundColour} />
      <directionalLight
        key={mapSize}
        ref={sun}
        castShadow={shadows}
        shadow-mapSize={[mapSize, mapSize]}
        shadow-camera-left={-reachM}
        shadow-camera-right={reachM}
        shadow-camera-top={reachM}
        shadow-camera-bottom={-reachM}
        shadow-camera-near={1.4 * radiusM}
        shadow-camera-far={4.6 * radiusM}
        shadow-bias={-0.0002}
        shadow-normalBias={radiusM * (ultra ? 0.0012 : 0.0021)}
      />
      <ambientLight ref={ambient} />
    </>
  );
}
