// npm run bench [name …]: speed, as ratios against the plainest way to do the same work. Never a test's verdict.
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { buildForBrowser, fail, install, ROOT, run } from './tools.mjs';

install();
const wanted = process.argv.slice(2);
const names = readdirSync(join(ROOT, 'bench'))
  .filter((file) => file.endsWith('.bench.ts'))
  .map((file) => file.replace('.bench.ts', ''))
  .filter((name) => wanted.length === 0 || wanted.includes(name));
if (names.length === 0) fail(`No bench of that name in bench/: ${wanted.join(', ')}`);

const built = await buildForBrowser();
if (built.code !== 0) fail(`The browser version could not be built:\n\n${built.output}`);
let failed = false;
for (const name of names) {
  console.log(`\n${name}`);
  const { code } = await run('tsx', ['--tsconfig', 'tsconfig.node.json', 'bench/run.ts', name]);
  failed ||= code !== 0;
}
process.exit(failed ? 1 : 0);
