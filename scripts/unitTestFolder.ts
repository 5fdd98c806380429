import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

/** Gives the unit tests a temporary folder that goes when they end, also those that were killed. */
export default function unitTestFolder(): () => void {
  const folder = mkdtempSync(join(tmpdir(), 'kelvaron-tests-'));
  process.env.TMPDIR = folder;
  return () => rmSync(folder, { recursive: true, force: true });
}
