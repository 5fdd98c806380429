import { spawnSync } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type DriftGrid, driftGridFromHeights } from '@/conditions/drift/driftGrid';
import { terrainWindResponse } from '@/conditions/drift/windResponse';
import { mountain } from './mountain';
import { onPhoneEngine } from './phoneEngine';

/** The response of a mountain against the same loops in C, and its slices on an engine of the phone's family. */
export default async function (): Promise<string[]> {
  const dir = mkdtempSync(join(tmpdir(), 'bench-'));
  try {
    const program = join(dir, 'wind-response');
    const compiled = spawnSync('cc', ['-O2', '-o', program, join(import.meta.dirname, 'wind-response.c'), '-lm'], { stdio: 'pipe' });
    const lines = [512, 1001].map((side) => compare(side, compiled.status === 0 ? program : null));
    return [...lines, ...(await onPhoneEngine('wind-response.phone.ts'))];
  } finally {
    rmSync(dir, { recursive: true });
  }
}

function compare(side: number, program: string | null): string {
  const grid = driftGridFromHeights({ heights: mountain(side), grid: [side, side], ele: [300, 1900], metric: [10_000, 10_000] });
  let ownMs = Number.POSITIVE_INFINITY;
  let plainMs = Number.POSITIVE_INFINITY;
  for (let turn = 0; turn < 4; turn++) {
    const begun = performance.now();
    const { r } = terrainWindResponse(grid);
    ownMs = Math.min(ownMs, performance.now() - begun);
    if (program) plainMs = Math.min(plainMs, inC(program, grid, r));
  }
  const ratio = program ? `${(ownMs / plainMs).toFixed(2)} × the same loops in C` : 'no C compiler here to measure against';
  return `${side} × ${side} cells: ${(ownMs / 1000).toFixed(2)} s, ${ratio}`;
}

/** Milliseconds; throws when the outcome is another one. */
function inC(program: string, { W, H, dx, step, z }: DriftGrid, expected: Int16Array): number {
  const { stdout, stderr } = spawnSync(program, [W, H, dx, step].map(String), { input: new Uint8Array(z.buffer), maxBuffer: 1e9 });
  const found = new Int16Array(new Uint8Array(stdout).buffer);
  const others = expected.filter((value, i) => !(Math.abs(value - found[i]!) <= 1)).length;
  if (others > expected.length / 10_000) throw new Error(`${others} of ${expected.length} figures differ from those in C`);
  return Number(stderr);
}
