import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';

const SANDBOX = import.meta.dirname;

/** A folder for what is costly to make. It is named after the sources that make it, so a change there starts an empty one. */
export function cacheFolder(name: string, sources: readonly string[]): string {
  const hash = createHash('sha256');
  const take = (path: string): void => {
    if (statSync(path).isDirectory()) for (const inside of readdirSync(path).sort()) take(join(path, inside));
    else hash.update(readFileSync(path));
  };
  for (const source of sources) take(join(SANDBOX, source));
  return join(SANDBOX, '..', '.cache', name, hash.digest('hex').slice(0, 12));
}
