import { nearbyLabels, type ResortOsm, whereAmI } from '@/core/areas/places';

const LAT = 42.87;
const LON = 140.66;
const FEATURES = 2000;
const VERTICES = 30;

/** The answer to one new position in the middle of a resort, against one plain look at each of its vertices. */
export default async function (): Promise<string[]> {
  const resort = makeResort();
  const lookMs = meanMs(() => everyVertex(resort));
  return [
    ['where am I', meanMs(() => whereAmI(resort, LAT, LON))] as const,
    ['labels nearby', meanMs(() => nearbyLabels(resort, LAT, LON))] as const,
  ].map(([name, ms]) => `${name}: ${ms.toFixed(2)} ms for ${FEATURES} features, ${(ms / lookMs).toFixed(1)} × one look at each vertex`);
}

/** Runs and lifts that wind away from points spread evenly over eight kilometres, with car parks and huts between. */
function makeResort(): ResortOsm {
  const kinds = ['piste', 'piste', 'lift', 'parking', 'hut'] as const;
  const features = Array.from({ length: FEATURES }, (_, i) => {
    const lon = LON - 0.05 + (0.1 * (i % 50)) / 50;
    const lat = LAT - 0.036 + (0.072 * Math.floor(i / 50)) / (FEATURES / 50);
    const kind = kinds[i % kinds.length]!;
    const coordinates = Array.from({ length: VERTICES }, (_, k) => [lon + 0.0004 * k, lat + 0.0003 * Math.sin(k + i)]);
    const geometry =
      kind === 'parking' || kind === 'hut'
        ? { type: 'Point' as const, coordinates: [lon, lat] }
        : { type: 'LineString' as const, coordinates };
    return { type: 'Feature' as const, properties: { kind, name: `${kind} ${i}` }, geometry };
  });
  return { type: 'FeatureCollection', features };
}

function everyVertex({ features }: ResortOsm): number {
  let sum = 0;
  for (const { geometry } of features) {
    if (geometry?.type === 'LineString') for (const vertex of geometry.coordinates) sum += vertex[0]! + vertex[1]!;
  }
  return sum;
}

function meanMs(work: () => unknown): number {
  const rounds = 200;
  for (let i = 0; i < rounds; i++) work();
  const start = performance.now();
  for (let i = 0; i < rounds; i++) work();
  return (performance.now() - start) / rounds;
}
