import { execFile } from 'node:child_process';
import { mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
// @ts-expect-error The package brings no types.
import { transformAsync } from '@babel/core';
import { build } from 'esbuild';

const BENCH = fileURLToPath(new URL('.', import.meta.url));
const ENGINE = join(BENCH, '../node_modules/hermes-engine-cli/linux64-bin/hermes');

/** What the phone's engine has and this older release of it lacks. */
const NEWER_THAN_ENGINE = 'Array.prototype.at = function (i) { return this[i < 0 ? this.length + i : i]; };';

/**
 * Runs a script of this folder on an engine of the phone's family, which has no just-in-time compiler, and answers the lines
 * that it gave to `print`. The script meets the phone layer of the unit tests; `alias` puts a file of this folder in the place
 * of a module that the engine cannot load.
 */
export async function onPhoneEngine(script: string, alias: Record<string, string> = {}): Promise<string[]> {
  const bundle = await build({
    entryPoints: [join(BENCH, script)],
    bundle: true,
    absWorkingDir: BENCH,
    alias,
    write: false,
    format: 'iife',
    resolveExtensions: ['.node.ts', '.web.ts', '.ts', '.js', '.json'],
    define: { 'process.env.EXPO_OS': '"web"', __DEV__: 'false' },
  });
  const lowered = await transformAsync(bundle.outputFiles[0]!.text, {
    configFile: false,
    presets: [['@babel/preset-env', { targets: 'ie 11' }]],
  });
  const dir = await mkdtemp(join(tmpdir(), 'bench-'));
  try {
    const file = join(dir, script.replace(/ts$/, 'js'));
    await writeFile(file, NEWER_THAN_ENGINE + lowered.code);
    const { stdout } = await promisify(execFile)(ENGINE, ['-O', '-w', file]);
    return stdout.trimEnd().split('\n');
  } finally {
    await rm(dir, { recursive: true });
  }
}
