import { askDirectly } from '../sandbox/askDirectly';
import { publishedFile } from '../sandbox/terrain/publication';

const LAYERS = [
  'https://cyberjapandata.gsi.go.jp/xyz/seamlessphoto/{}.jpg',
  'https://cyberjapandata.gsi.go.jp/xyz/hillshademap/{}.png',
  'https://s3.amazonaws.com/elevation-tiles-prod/terrarium/{}.png',
];

/**
 * Makes the terrain that the tests visit and the map's first picture of it before they run: every sandbox would else be busy
 * with them, deaf for seconds.
 */
export default async function (): Promise<void> {
  for (const generation of ['first', 'second'] as const) await publishedFile('yotei', 'meta.json', generation);
  await publishedFile('tokachidake', 'meta.json', 'first');
  for (const x of [1824, 1825]) {
    for (const y of [752, 753, 754, 755]) {
      for (const layer of LAYERS) await askDirectly(layer.replace('{}', `11/${x}/${y}`));
    }
  }
}
