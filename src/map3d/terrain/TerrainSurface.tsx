import { useFrame, useThree } from '@react-three/fiber';
import { useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { BufferAttribute, type BufferGeometry, type DataTexture, MeshStandardMaterial } from 'three';
import type { ReachField } from '@/terrain/reach/reach';
import { buildReachMask, REACH_MIX } from '@/terrain/reach/reachMask';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import { invalidateMapFrame } from '../frames/invalidation';
import type { SceneInputs } from '../sceneInputs';
import { setUniform } from '../shaders/patch';
import { aoReg, normReg } from '../shaders/relief';
import { REACH_TEX_NONE, type ReachRegistry, type SlopeTintRegistry } from '../shaders/tints';
import { cloudDappleReg } from '../sky/air';
import { type AtesGrid, bakeAtesColors } from './atesColours';
import { useInSlices } from './inSlices';
import { maskTexture } from './maskTexture';
import { exaggeration } from './terrainFrame';
import { terrainGeometry } from './terrainGeometry';
import { type TerrainLook, type TerrainPaints, terrainLook } from './terrainLook';

type TerrainSurfaceProps = Pick<SceneInputs, 'data' | 'reach' | 'slopeTint'> &
  Omit<TerrainPaints, 'hasAtesColours'> & { ates: AtesGrid | null; shadows: boolean; onDrawn: () => void };

/** The ground: one mesh for every mode, which only changes its colours and its material. */
export function TerrainSurface({ data, reach, slopeTint, ates, shadows, onDrawn, ...paints }: TerrainSurfaceProps) {
  const { mode } = paints;
  const gl = useThree((scene) => scene.gl);
  const geometry = useTerrainGeometry(data);
  const [slopes] = useState((): SlopeTintRegistry => ({ shaders: [], target: 0, vexag: exaggeration(data.meta) }));
  const [returns] = useState((): ReachRegistry => ({ shaders: [], tex: REACH_TEX_NONE, mix: 0 }));
  slopes.target = slopeTint ? 1 : 0;

  const reachMask = useInSlices(useMemo(() => reach && (() => bakeReachTexture(data, reach)), [data, reach]));
  useEffect(() => () => reachMask?.dispose(), [reachMask]);
  returns.tex = reachMask ?? REACH_TEX_NONE;
  returns.mix = reachMask ? REACH_MIX : 0;

  // Made once: the graphics memory lets go of colours only with their mesh, and those of a large peak take 18 MB.
  const showedClasses = useRef(false);
  showedClasses.current ||= mode === 'ates';
  const classes = showedClasses.current ? ates : null;
  const classColours = useInSlices(useMemo(() => classes && (() => bakeAtesAttribute(data, classes)), [data, classes]));
  const atesColours = mode === 'ates' ? classColours : null;
  const slopeColours = useMemo(() => geometry?.getAttribute('color'), [geometry]);
  useLayoutEffect(() => {
    if (geometry && slopeColours) geometry.setAttribute('color', atesColours ?? slopeColours);
  }, [geometry, slopeColours, atesColours]);

  const material = useMaterial(terrainLook({ ...paints, hasAtesColours: atesColours !== null }, data.meta.metric, slopes, returns));

  useEffect(() => {
    setUniform(slopes.shaders, 'uSlopeMix', slopeTint ? 1 : 0);
    console.log(`[judge] slope-tint on=${slopeTint ? 1 : 0} shaders=${slopes.shaders.length}`);
  }, [slopes, slopeTint]);
  useEffect(() => {
    if (mode !== 'return') {
      returns.shaders.length = 0;
      return;
    }
    setUniform(returns.shaders, 'uReachTex', reachMask ?? REACH_TEX_NONE);
    setUniform(returns.shaders, 'uReachMix', returns.mix);
    console.log(`[judge] reach-tint mix=${returns.mix} shaders=${returns.shaders.length}`);
  }, [returns, reachMask, mode]);
  // A shader holds on to the pictures that it has drawn.
  useLayoutEffect(
    () => () => {
      for (const { shaders } of [normReg, aoReg, cloudDappleReg]) shaders.length = 0;
    },
    [],
  );
  useLayoutEffect(() => {
    if (geometry) gl.shadowMap.needsUpdate = true;
  }, [gl, geometry]);
  // The mesh and the masks arrive by themselves.
  useEffect(() => invalidateMapFrame());

  return (
    geometry && (
      <>
        <mesh geometry={geometry} material={material} castShadow={shadows} receiveShadow={shadows} />
        <FirstFrame onDrawn={onDrawn} />
      </>
    )
  );
}

function FirstFrame({ onDrawn }: { onDrawn: () => void }) {
  const drawn = useRef(false);
  useFrame(() => {
    if (drawn.current) return;
    drawn.current = true;
    console.log('[judge] map-first-frame');
    onDrawn();
  });
  return null;
}

function useTerrainGeometry(data: TerrainData): BufferGeometry | null {
  const [geometry, setGeometry] = useState<BufferGeometry | null>(null);
  useEffect(() => {
    let wanted = true;
    let made: BufferGeometry | null = null;
    terrainGeometry(data, 1, () => wanted).then((baked) => {
      if (!wanted) return;
      made = baked;
      setGeometry(baked);
    });
    return () => {
      wanted = false;
      made?.dispose();
    };
  }, [data]);
  return geometry;
}

/** A new material for new shaders; another picture of the same kind only takes the place of the last one. */
function useMaterial({ key, material: look, features }: TerrainLook): MeshStandardMaterial {
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for what the shaders depend on
  const material = useMemo(() => {
    const made = new MeshStandardMaterial(look);
    made.onBeforeCompile = (shader) => {
      for (const add of features) add(shader);
    };
    // Materials whose shaders differ would else get each other's.
    made.customProgramCacheKey = () => key;
    return made;
  }, [key]);
  useLayoutEffect(() => {
    if (material.map && look.map) material.map = look.map;
  }, [material, look.map]);
  useEffect(() => () => material.dispose(), [material]);
  return material;
}

function* bakeAtesAttribute(data: TerrainData, ates: AtesGrid): Generator<void, BufferAttribute> {
  return new BufferAttribute(yield* bakeAtesColors(data, ates, 1), 3);
}

function* bakeReachTexture(data: TerrainData, reach: ReachField): Generator<void, DataTexture> {
  const startedAt = performance.now();
  const mask = yield* buildReachMask(reach, ...terrainGrid(data.meta));
  const ms = Math.round(performance.now() - startedAt);
  console.log(`[judge] reach-bake ms=${ms} tex=${mask.width}x${mask.height} clusters=${reach.meta.clusters.length}`);
  return maskTexture(mask);
}
