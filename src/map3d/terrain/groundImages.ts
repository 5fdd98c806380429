import { useEffect, useState } from 'react';
import { ClampToEdgeWrapping, LinearFilter, LinearMipmapLinearFilter, SRGBColorSpace, type Texture } from 'three';
import { reasonOf } from '@/core/failure';
import { imageTexture } from '@/platform/imageTexture';
import { decodePng } from '@/platform/png';
import { jpegDimensions } from '@/terrain/jpeg';
import { assetBytes } from '@/terrain/terrainAssets';
import type { AtesState } from '../sceneInputs';
import type { AtesGrid } from './atesColours';

/** The summer ground from above; null while it loads and when it cannot be had. */
export type Relief = { relief: Texture | null; reliefSettled: boolean };

const LOADING: Relief = { relief: null, reliefSettled: false };

export function useRelief(areaId: string): Relief {
  const [state, setState] = useState(LOADING);
  useEffect(() => {
    let wanted = true;
    let made: Texture | null = null;
    setState(LOADING);
    loadRelief(areaId)
      .catch(() => null)
      .then((relief) => {
        if (!wanted) {
          relief?.dispose();
          return;
        }
        made = relief;
        setState({ relief, reliefSettled: true });
      });
    return () => {
      wanted = false;
      made?.dispose();
    };
  }, [areaId]);
  return state;
}

async function loadRelief(areaId: string): Promise<Texture | null> {
  const bytes = await assetBytes(areaId, 'relief.jpg');
  const size = bytes && jpegDimensions(bytes);
  return size ? drape(await imageTexture(bytes, `${areaId}-relief.jpg`, size)) : null;
}

/** Sets a picture up to lie on the ground, its first row in the north, and to be seen at flat angles. */
function drape(texture: Texture): Texture {
  texture.colorSpace = SRGBColorSpace;
  texture.wrapS = ClampToEdgeWrapping;
  texture.wrapT = ClampToEdgeWrapping;
  texture.magFilter = LinearFilter;
  texture.minFilter = LinearMipmapLinearFilter;
  texture.generateMipmaps = true;
  texture.anisotropy = 16;
  return texture;
}

/** The peak's avalanche terrain. `onState` must stay the same function. */
export function useAtesGrid(areaId: string, onState: ((state: AtesState) => void) | undefined): AtesGrid | null {
  const [grid, setGrid] = useState<AtesGrid | null>(null);
  useEffect(() => {
    let wanted = true;
    setGrid(null);
    onState?.('loading');
    loadAtes(areaId)
      .catch((failure) => {
        console.log(`[ates] catch ${reasonOf(failure)}`);
        return null;
      })
      .then((loaded) => {
        if (!wanted) return;
        setGrid(loaded);
        onState?.(loaded ? 'ready' : 'none');
      });
    return () => {
      wanted = false;
    };
  }, [areaId, onState]);
  return grid;
}

async function loadAtes(areaId: string): Promise<AtesGrid | null> {
  const bytes = await assetBytes(areaId, 'ates.png');
  if (!bytes) return null;
  const grid = decodePng(bytes);
  console.log(`[ates] decoded ${grid.width} ${grid.height} ${bytes.length}`);
  return grid;
}
