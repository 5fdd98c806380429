import { BufferAttribute, BufferGeometry } from 'three';
import { terrainDataIdentity } from '@/terrain/terrainIdentity';
import type { TerrainData } from '@/terrain/terrainMeta';
import { inSlices } from './inSlices';
import { bakeTerrainGeometry } from './terrainMesh';

/** The last terrain's mesh, for the view to come back to. A large one takes 100 MB, so there is one, and it is never copied. */
let kept: { key: string; geometry: BufferGeometry } | null = null;

/**
 * A mesh of the caller's own over shared arrays, which nobody may write to. Disposing it frees what the graphics memory
 * holds. Null when it was no longer wanted.
 */
export async function terrainGeometry(data: TerrainData, step: number, isWanted: () => boolean): Promise<BufferGeometry | null> {
  const key = `${terrainDataIdentity(data)}|${step}`;
  if (kept?.key !== key) {
    kept = null;
    const startedAt = performance.now();
    const geometry = await inSlices(bakeTerrainGeometry(data, step), isWanted);
    if (!geometry) return null;
    kept = { key, geometry };
    console.log(`[judge] geom-build ms=${Math.round(performance.now() - startedAt)} verts=${vertexCount(geometry)}`);
  } else {
    console.log(`[judge] geom-cache hit verts=${vertexCount(kept.geometry)}`);
  }
  return sharing(kept.geometry);
}

const vertexCount = (geometry: BufferGeometry): number => geometry.getAttribute('position').count;

/** The renderer ties its buffers to the attribute objects, so each mesh has its own. */
function sharing(source: BufferGeometry): BufferGeometry {
  const geometry = new BufferGeometry();
  for (const name of ['position', 'color', 'normal', 'uv']) {
    const { array, itemSize } = source.getAttribute(name);
    geometry.setAttribute(name, new BufferAttribute(array, itemSize));
  }
  geometry.setIndex(new BufferAttribute(source.index!.array, 1));
  geometry.boundingSphere = source.boundingSphere!.clone();
  return geometry;
}
