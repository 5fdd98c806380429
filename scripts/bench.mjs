// npm run bench [name …]: speed, as ratios against the plainest way to do the same work. Never a test's verdict.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { fail, findChromium, install, ROOT, requireBrowserBuild, run } from './tools.mjs';

install();
const wanted = process.argv.slice(2);
const names = readdirSync(join(ROOT, 'bench'))
  .filter((file) => file.endsWith('.bench.ts'))
  .map((file) => file.replace('.bench.ts', ''))
  .filter((name) => wanted.length === 0 || wanted.includes(name));
if (names.length === 0) fail(`No bench of that name in bench/: ${wanted.join(', ')}`);

await requireBrowserBuild();
const env = { CHROMIUM: findChromium() };
let failed = false;
for (const name of names) {
  console.log(`\n${name}`);
  const { code } = await run('tsx', ['--tsconfig', 'tsconfig.node.json', 'bench/run.ts', name], { env });
  failed ||= code !== 0;
}
process.exit(failed ? 1 : 0);
