import {
  AmbientLight,
  DirectionalLight,
  HemisphereLight,
  Mesh,
  MeshStandardMaterial,
  PerspectiveCamera,
  Scene,
  WebGLRenderer,
} from 'three';
import { buildTerrainGeometry } from '@/map3d/terrain/terrainMesh';
import { terrainFromBytes } from '@/terrain/terrainMeta';

// Runs in the app's page, beside the app, whose first peak is Yotei.

const PEAK = 'https://kelvaron.example/terrain/yotei/yotei.';

declare global {
  interface Window {
    timeBareMesh: typeof timeBareMesh;
  }
}

/** The peak's terrain as a plain lit mesh, as large as the app's map: the time to its first picture, and the mean of those that follow. */
async function timeBareMesh(frames: number): Promise<{ firstMs: number; frameMs: number }> {
  const startedAt = performance.now();
  const meta = await (await fetch(`${PEAK}meta.json`)).json();
  const terrain = terrainFromBytes(meta, new Uint8Array(await (await fetch(`${PEAK}height.bin`)).arrayBuffer()));
  const height = document.querySelector('[data-testid="tab-map"]')!.getBoundingClientRect().top;
  const renderer = new WebGLRenderer({ antialias: true });
  renderer.setPixelRatio(Math.min(2, devicePixelRatio));
  renderer.setSize(innerWidth, height);
  const scene = new Scene();
  scene.add(
    new Mesh(buildTerrainGeometry(terrain, 1), new MeshStandardMaterial()),
    new DirectionalLight(),
    new HemisphereLight(),
    new AmbientLight(),
  );
  const camera = new PerspectiveCamera(50, innerWidth / height, 5, 80_000);
  const context = renderer.getContext();
  const draw = (turn: number) => {
    camera.position.set(9000 * Math.sin(turn), 9000, 9000 * Math.cos(turn));
    camera.lookAt(0, 0, 0);
    renderer.render(scene, camera);
    // Waits for the picture.
    context.readPixels(0, 0, 1, 1, context.RGBA, context.UNSIGNED_BYTE, new Uint8Array(4));
  };
  draw(0);
  const drawnAt = performance.now();
  for (let frame = 1; frame <= frames; frame++) draw(frame / 20);
  const frameMs = (performance.now() - drawnAt) / frames;
  renderer.dispose();
  renderer.forceContextLoss();
  return { firstMs: drawnAt - startedAt, frameMs };
}

window.timeBareMesh = timeBareMesh;
