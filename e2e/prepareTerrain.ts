import { publishedFile } from '../sandbox/terrain/publication';

/** Makes the terrain that the tests visit before they run: every sandbox would else be busy with it, deaf for seconds. */
export default async function (): Promise<void> {
  for (const generation of ['first', 'second'] as const) await publishedFile('yotei', 'meta.json', generation);
}
