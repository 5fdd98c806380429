import { type RefObject, useCallback, useEffect, useEffectEvent, useRef, useState } from 'react';
import type { Texture, WebGLRenderer } from 'three';
import { reasonOf } from '@/core/failure';
import { imageTexture, shippedTexture } from '@/platform/imageTexture';
import { decodePng } from '@/platform/png';
import { jpegDimensions } from '@/terrain/jpeg';
import { assetBytes } from '@/terrain/terrainAssets';
import { type TerrainIdentity, terrainDataIdentity } from '@/terrain/terrainIdentity';
import type { TerrainData } from '@/terrain/terrainMeta';
import type { AtesState } from '../sceneInputs';
import { useTexture } from '../useTexture';
import type { AtesGrid } from './atesColours';
import { drape } from './drape';
import { type ColourKind, type UpgradeReport, type UpgradeView, upgradeTextures } from './textureUpgrades';
import { WINTER_IMAGES } from './winterImages';

/** The ground from above, in summer and under snow; null while it loads and when it cannot be had. */
export type GroundImages = Record<ColourKind, Texture | null> & {
  /** The summer picture is there, or will not come. */
  reliefSettled: boolean;
};

type ImageNeeds = {
  data: TerrainData;
  kind: ColourKind;
  ultra: boolean;
  /** What the pictures are shown with; null until there is a surface. */
  gl: RefObject<WebGLRenderer | null>;
  onNormalError: UpgradeReport['onNormalError'];
};

/** The ground's pictures, which get finer while the user looks at them from near. */
export function useGroundImages({ data, kind, ultra, gl, onNormalError }: ImageNeeds): GroundImages {
  const { id } = data.meta;
  const relief = useTexture(useCallback(() => loadRelief(data), [data]));
  const winter = useTexture(useCallback(() => loadWinter(id), [id]));
  const [finer, setFiner] = useState<{ [Kind in ColourKind]?: Texture }>({});
  const shown = { relief: finer.relief ?? relief.texture, winter: finer.winter ?? winter.texture };

  const view = useRef<Omit<UpgradeView, 'gl'>>(null);
  view.current = { ultra, kind, shown };
  const reportError = useEffectEvent(onNormalError);
  useEffect(() => {
    const end = upgradeTextures(data, () => ({ ...view.current!, gl: gl.current }), {
      onPicture: (kindOfPicture, texture) => setFiner((last) => ({ ...last, [kindOfPicture]: texture })),
      onNormalError: (error) => reportError(error),
    });
    return () => {
      setFiner({});
      end();
    };
  }, [data, gl]);
  return { ...shown, reliefSettled: relief.settled };
}

const KEPT_RELIEFS = 3;
/** The files of the last terrains, the newest at the end: a view that comes back has its ground at once, also without signal. */
const reliefs = new Map<TerrainIdentity, Uint8Array<ArrayBuffer>>();

async function loadRelief(data: TerrainData): Promise<Texture | null> {
  const { id } = data.meta;
  const generation = terrainDataIdentity(data);
  const bytes = reliefs.get(generation) ?? (await assetBytes(id, 'relief.jpg'));
  const size = bytes && jpegDimensions(bytes);
  if (!size) return null;
  reliefs.delete(generation);
  reliefs.set(generation, bytes);
  if (reliefs.size > KEPT_RELIEFS) reliefs.delete(reliefs.keys().next().value!);
  return drape(await imageTexture(bytes, `${id}-relief.jpg`, size));
}

async function loadWinter(areaId: string): Promise<Texture | null> {
  const image = Object.hasOwn(WINTER_IMAGES, areaId) ? WINTER_IMAGES[areaId] : undefined;
  if (image === undefined) return null;
  try {
    const texture = drape(await shippedTexture(image));
    console.log(`[judge] winter-load ${areaId} ${texture.width}x${texture.height}`);
    return texture;
  } catch (failure) {
    console.log(`[judge] winter-load ${areaId} ERR ${reasonOf(failure)}`);
    return null;
  }
}

/** The peak's avalanche terrain. `onState` must stay the same function. */
export function useAtesGrid(data: TerrainData, onState: ((state: AtesState) => void) | undefined): AtesGrid | null {
  const [grid, setGrid] = useState<AtesGrid | null>(null);
  useEffect(() => {
    let wanted = true;
    setGrid(null);
    onState?.('loading');
    loadAtes(data)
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
  }, [data, onState]);
  return grid;
}

/** Of the terrain seen last, for the view to come back to. */
let lastAtes: { generation: TerrainIdentity; grid: AtesGrid } | null = null;

async function loadAtes(data: TerrainData): Promise<AtesGrid | null> {
  const generation = terrainDataIdentity(data);
  if (lastAtes?.generation === generation) return lastAtes.grid;
  const bytes = await assetBytes(data.meta.id, 'ates.png');
  if (!bytes) return null;
  const grid = decodePng(bytes);
  console.log(`[ates] decoded ${grid.width} ${grid.height} ${bytes.length}`);
  lastAtes = { generation, grid };
  return grid;
}
