import type { Texture, WebGLRenderer } from 'three';
import { ORIGIN } from '@/backend/settings';
import type { Undo } from '@/platform/undo';
import { asTerrainAssetError, TerrainAssetError } from '@/terrain/assetError';
import { terrainUrl } from '@/terrain/assetFetch';
import type { TerrainData, TerrainMeta } from '@/terrain/terrainMeta';
import { introSpin, orbit, orbitVel, panVel, sunViewAnim, touchIds, zoomAnim } from '../camera/cameraState';
import { introAutoSpinActive } from '../frames/frameDecision';
import { showNormals, showOcclusion } from '../shaders/relief';
import { dawn } from '../sky/dawn';
import { bakeAo } from './ambientOcclusion';
import { loadHiResTexture, type PublishedPicture } from './hiResTexture';
import { inSlices } from './inSlices';
import { maskTexture } from './maskTexture';
import { terrainRadius } from './viewGeometry';

const TICK_MS = 700;
const COOL_DOWN_MS = 20_000;
/** Closer than this a finer picture can be seen. */
const NEAR_DIST = 0.8;

export type ColourKind = 'relief' | 'winter';

/** The file and the name in the cache of the finer picture of each kind. */
const LARGE: Record<ColourKind, { file: string; cacheName: (id: string) => string }> = {
  relief: { file: 'relief4k.jpg', cacheName: (id) => `${id}-relief4k` },
  winter: { file: 'wintersynth-clean4k.jpg', cacheName: (id) => `${id}-wintersynth-clean4k-r9` },
};

/** The view as a tick finds it. */
export type UpgradeView = {
  /** Null until the first picture is being made. */
  gl: WebGLRenderer | null;
  ultra: boolean;
  /** What the ground wears, and which pictures of it there are. */
  kind: ColourKind;
  shown: Record<ColourKind, Texture | null>;
};

export type UpgradeReport = {
  onPicture: (kind: ColourKind, texture: Texture) => void;
  /** Why the terrain has no finer shading; null when that is not known. */
  onNormalError: (error: TerrainAssetError | null) => void;
};

/**
 * Gives one peak's ground finer pictures and shading while the camera rests. The pictures belong to the schedule: its end
 * releases them.
 */
export function upgradeTextures(data: TerrainData, view: () => UpgradeView, report: UpgradeReport, load = loadHiResTexture): Undo {
  const { meta } = data;
  /** Null for what is being made or cannot be had. */
  const slots: { [Slot in ColourKind | 'normals' | 'occlusion']?: Texture | null } = {};
  let alive = true;
  let busy = false;
  let coolUntilMs = 0;

  function tick(): void {
    const { gl, ultra, kind, shown } = view();
    if (!gl || !isCalm(terrainRadius(meta))) return;
    if (ultra && slots.occlusion === undefined) {
      void bakeOcclusion();
      return;
    }
    if (busy || performance.now() < coolUntilMs || orbit.dist >= NEAR_DIST || !shown[kind]) return;
    if (slots[kind] === undefined) void fetchColours(gl, kind);
    else if (ultra && slots.normals === undefined) void fetchNormals(gl);
  }

  async function bakeOcclusion(): Promise<void> {
    slots.occlusion = null;
    const picture = await inSlices(bakeAo(data), () => alive);
    if (!picture || !alive) return;
    slots.occlusion = maskTexture(picture);
    const shaders = showOcclusion(slots.occlusion);
    console.log(`[judge] ao ${meta.id} live shaders=${shaders} ${picture.width}x${picture.height}`);
  }

  async function fetchColours(gl: WebGLRenderer, kind: ColourKind): Promise<void> {
    const { file, cacheName } = LARGE[kind];
    const texture = await fetched(kind, () => load(gl, terrainUrl(ORIGIN, meta.id, file), cacheName(meta.id))).catch(() => null);
    if (texture) report.onPicture(kind, texture);
  }

  async function fetchNormals(gl: WebGLRenderer): Promise<void> {
    const url = terrainUrl(ORIGIN, meta.id, 'normal.jpg');
    try {
      const texture = await fetched('normals', async () => {
        const published = publishedNormals(meta, url);
        return load(gl, `${url}?v=${published.sourceSha256}`, `${meta.id}-normal-${published.sourceSha256}`, published);
      });
      if (!texture) return;
      const shaders = showNormals(texture);
      console.log(`[judge] terrain-normal ${meta.id} live shaders=${shaders}`);
      report.onNormalError(null);
    } catch (failure) {
      report.onNormalError(asTerrainAssetError(failure, `${meta.id}.normal.jpg`, url));
    }
  }

  /** Fills a slot. Null, and no failure, when the schedule has ended meanwhile. */
  async function fetched(slot: keyof typeof slots, fetch: () => Promise<Texture>): Promise<Texture | null> {
    busy = true;
    try {
      const texture = await fetch();
      if (alive) slots[slot] = texture;
      else texture.dispose();
      return alive ? texture : null;
    } catch (failure) {
      if (!alive) return null;
      if (failure instanceof TerrainAssetError && !failure.retryable) slots[slot] = null;
      else coolUntilMs = performance.now() + COOL_DOWN_MS;
      throw failure;
    } finally {
      busy = false;
    }
  }

  report.onNormalError(null);
  const timer = setInterval(tick, TICK_MS);
  return () => {
    alive = false;
    clearInterval(timer);
    showNormals(null);
    showOcclusion(null);
    for (const texture of Object.values(slots)) texture?.dispose();
  };
}

/** Nobody moves the camera, and it does not move by itself. */
function isCalm(radiusM: number): boolean {
  const { startedAtMs, rotatedRad } = introSpin;
  const opening = introAutoSpinActive({ touched: orbit.touched, elapsedMs: performance.now() - startedAtMs, rotatedRad });
  return (
    dawn.revealed &&
    !opening &&
    touchIds.size === 0 &&
    !zoomAnim.active &&
    !sunViewAnim.active &&
    Math.abs(orbitVel.az) + Math.abs(orbitVel.pol) <= 0.02 &&
    Math.abs(panVel.x) + Math.abs(panVel.z) <= 0.02 * radiusM
  );
}

function publishedNormals({ id, textureBake }: TerrainMeta, url: string): PublishedPicture {
  const asset = `${id}.normal.jpg`;
  const { jpegBytes, dimensions, sourceSha256 } = textureBake?.assets?.[asset] ?? {};
  if (jpegBytes && dimensions && sourceSha256) return { jpegBytes, dimensions, sourceSha256 };
  const message = `${id}.meta.json did not publish the normal JPEG size, dimensions, and source hash`;
  throw new TerrainAssetError('metadata', asset, url, message);
}
