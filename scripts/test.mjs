// npm test: everything, on a machine that has only Node. The last line counts what passed and what failed.
import { readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { buildForBrowser, findChromium, install, ROOT, run } from './tools.mjs';

const REPORTS = join(ROOT, '.cache', 'reports');
const started = Date.now();
const total = { passed: 0, failed: 0 };

function count(name, passed, failed, output = '') {
  total.passed += passed;
  total.failed += failed;
  const seconds = Math.round((Date.now() - started) / 1000);
  console.log(
    `${failed > 0 ? 'FAILED' : 'ok    '}  ${name}${passed + failed > 1 ? ` (${passed} passed, ${failed} failed)` : ''}  at ${seconds} s`,
  );
  if (failed > 0 && output) console.log(`\n${output}\n`);
}

async function step(name, work) {
  const { code, output } = await work;
  count(name, code === 0 ? 1 : 0, code === 0 ? 0 : 1, output);
  return code === 0;
}

/** A test runner's own count from its report; a run without a report or without tests is a failure. */
async function tests(name, work, report, read) {
  rmSync(join(REPORTS, report), { force: true });
  const { code, output } = await work();
  let passed = 0;
  let failed = 0;
  try {
    ({ passed, failed } = read(JSON.parse(readFileSync(join(REPORTS, report), 'utf8'))));
  } catch {}
  count(name, passed, code === 0 && passed > 0 ? failed : Math.max(failed, 1), output);
}

install();
await step('types, lint, layers', run('node', ['scripts/check.mjs'], { quiet: true }));

await tests(
  'unit tests',
  () => run('vitest', ['run', '--reporter=default', '--reporter=json', `--outputFile.json=${join(REPORTS, 'unit.json')}`], { quiet: true }),
  'unit.json',
  (report) => ({ passed: report.numPassedTests, failed: report.numFailedTests + report.numFailedTestSuites }),
);

if (await step('browser build', buildForBrowser())) {
  const chromium = findChromium();
  await tests(
    'browser tests',
    () =>
      run('playwright', ['test'], { quiet: true, env: { CHROMIUM: chromium, PLAYWRIGHT_JSON_OUTPUT_NAME: join(REPORTS, 'browser.json') } }),
    'browser.json',
    ({ stats }) => ({ passed: stats.expected, failed: stats.unexpected + stats.flaky }),
  );
}

await step(
  'Android bundle with bytecode',
  run('expo', ['export', '--platform', 'android', '--output-dir', '.cache/android'], { quiet: true }),
);
await step('Android start', run('node', ['scripts/androidStart.mjs'], { quiet: true }));
await step('Android manifest', run('node', ['scripts/manifest.mjs'], { quiet: true }));

console.log(`${total.passed} passed, ${total.failed} failed`);
process.exit(total.failed > 0 ? 1 : 0);
