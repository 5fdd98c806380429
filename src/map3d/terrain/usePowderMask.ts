import { useEffect, useMemo, useRef } from 'react';
import type { DataTexture } from 'three';
import { maskSize } from '@/conditions/drift/driftGrid';
import { buildDriftMask, type MaskScratch } from '@/conditions/drift/driftMask';
import { noteDriftBakeMs } from '@/conditions/drift/driftWindow';
import { roundHalfUp } from '@/core/numbers';
import { type TerrainData, terrainGrid } from '@/terrain/terrainMeta';
import { invalidateMapFrame } from '../frames/invalidation';
import type { SceneInputs } from '../sceneInputs';
import { powderAnchor } from '../sky/sun';
import { inSlices } from './inSlices';
import { maskTexture } from './maskTexture';
import { bakePowderMask } from './powderShade';

const STEP = 2;

/**
 * What sun or wind have done to the snow, as a picture over the terrain; null while the powder layer is closed. It is always the
 * same texture, which changes as soon as another hour has been worked out.
 */
export function usePowderMask({ data, powderSeg, powderMonth, drift }: Pick<SceneInputs, 'data' | 'powderSeg' | 'powderMonth' | 'drift'>) {
  const open = powderSeg !== null;
  const mask = useMemo(() => (open ? blankMask(data) : null), [data, open]);
  useEffect(() => () => mask?.dispose(), [mask]);

  const scratch = useRef<MaskScratch>({}).current;
  const byWind = drift !== null;
  const { res = null, budget = null, idx = 0 } = drift ?? {};
  useEffect(() => {
    if (!mask || !byWind) return;
    const startedAt = performance.now();
    const picture = buildDriftMask(res, budget, idx, maskSize(terrainGrid(data.meta), STEP), scratch);
    const ms = roundHalfUp(performance.now() - startedAt);
    noteDriftBakeMs(ms);
    console.log(`[judge] drift-bake ms=${ms} cells=${picture.cells}${picture.off ? ' off=1' : ''}`);
    repaint(mask, picture.data);
  }, [mask, data, byWind, res, budget, idx, scratch]);

  useEffect(() => {
    if (!mask || byWind || powderSeg === null) return;
    let wanted = true;
    const startedAt = performance.now();
    inSlices(bakePowderMask(data, powderSeg, powderAnchor(powderMonth), STEP), () => wanted).then((picture) => {
      if (!picture || !wanted) return;
      console.log(`[judge] powder-bake ms=${roundHalfUp(performance.now() - startedAt)} mode=${powderSeg}`);
      repaint(mask, picture.data);
    });
    return () => {
      wanted = false;
    };
  }, [mask, data, byWind, powderSeg, powderMonth]);
  return mask;
}

/** Leaves the ground as it is. */
function blankMask({ meta }: TerrainData): DataTexture {
  const size = maskSize(terrainGrid(meta), STEP);
  return maskTexture({ data: new Uint8Array(4 * size.width * size.height).fill(255), ...size });
}

function repaint(mask: DataTexture, picture: Uint8Array): void {
  (mask.image.data as Uint8Array).set(picture);
  mask.needsUpdate = true;
  invalidateMapFrame();
}
