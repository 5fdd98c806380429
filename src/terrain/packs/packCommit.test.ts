// @vitest-environment node
import { createHash } from 'node:crypto';
import { expect, it, vi } from 'vitest';
import type { Files } from '@/platform/contract';
import { generation, startOrigin } from '@/terrain/fakeOrigin';
import { PACK_FILES } from './packFiles';

/** A disk that outlives the app, and the file operation of a commit at which the app is cut. */
const disk = vi.hoisted(() => ({
  files: null as Files | null,
  cut: { at: 0, kill: false, done: 0 },
}));

vi.mock('@/platform/files', async (original) => {
  disk.files ??= (await original<{ files: Files }>()).files;
  const calls = Object.entries(disk.files).map(([name, call]) =>
    typeof call === 'function'
      ? [name, (...values: string[]) => cuttable(name, call as (...values: string[]) => unknown, values)]
      : [name, call],
  );
  return { files: Object.fromEntries(calls) };
});

function cuttable(name: string, call: (...values: string[]) => unknown, values: string[]): unknown {
  const { cut } = disk;
  // The commit begins with the marker.
  if (cut.done > 0 || (values[0]?.endsWith('.update-in-progress') && name === 'writeText')) cut.done += 1;
  if (cut.at === 0 || cut.done < cut.at || (cut.done > cut.at && !cut.kill)) return call(...values);
  // A write that is cut short leaves half of it.
  if (cut.done === cut.at && name === 'writeText') disk.files!.writeText(values[0]!, values[1]!.slice(0, values[1]!.length / 2));
  if (cut.done === cut.at && name === 'copy') disk.files!.writeText(values[1]!, '{');
  throw new Error(`cut at ${name}`);
}

/** A new process: nothing in memory, the same disk. */
async function restart() {
  vi.resetModules();
  disk.cut = { at: 0, kill: false, done: 0 };
  return { ...(await import('./packStore')), ...(await import('./packDownload')) };
}

/** What a user has now: the old or the new generation as a whole, or a pack that says it is blocked. */
async function found({ localTerrain, packManifest, packPath }: Awaited<ReturnType<typeof restart>>): Promise<string> {
  const manifest = await packManifest('yotei');
  const terrain = await localTerrain('yotei').catch((error: Error) => error);
  if (terrain instanceof Error)
    return manifest || !/interrupted pack update is unresolved/.test(terrain.message) ? terrain.message : 'blocked';
  const stamps = terrain.meta.pack?.files;
  const strays = PACK_FILES.filter((file) => {
    if (manifest?.files[file]?.state !== 'ok' || !/^reach|height/.test(file)) return false;
    const sha = createHash('sha256')
      .update(disk.files!.readBytes(packPath('yotei', file)))
      .digest('hex');
    return !sha.startsWith(stamps?.[file]?.sha ?? 'none');
  });
  return strays.length > 0 ? `a mix: ${strays}` : terrain.meta.ele[0] === 300 ? 'old' : 'new';
}

it.each([
  ['a failure of', false, ['old', 'new', 'blocked']],
  ['a kill at', true, ['blocked', 'new']],
])('leaves one generation or a blocked pack after %s any file operation', async (_, kill, possible) => {
  startOrigin();
  const first = await restart();
  await first.downloadArea('yotei');
  const dir = first.packDir('yotei');
  const before = (await disk.files!.list(dir)).map(({ name }) => [name, disk.files!.readBytes(dir + name)] as const);
  startOrigin(generation({ stampedAt: '2026-12-10', level: 500 }));

  const outcomes: string[] = [];
  for (let at = 1; disk.cut.done >= disk.cut.at; at++) {
    disk.files!.deleteDir(dir);
    disk.files!.makeDir(dir);
    for (const [name, bytes] of before) disk.files!.writeBytes(dir + name, bytes);
    const app = await restart();
    disk.cut = { at, kill, done: 0 };
    await app.downloadArea('yotei').catch(() => {});
    if (disk.cut.done < at) break;
    const running = kill ? null : await found(app);
    const restarted = await found(await restart());
    outcomes.push(running === null || running === restarted ? restarted : `${running}, then ${restarted}`);
  }
  expect(new Set(outcomes)).toEqual(new Set(possible));
});
