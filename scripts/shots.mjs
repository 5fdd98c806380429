// npm run shots [screen …]: photographs the screens in four languages, at phone width and with large text, into shots/.
import { buildForBrowser, fail, findChromium, install, run } from './tools.mjs';

install();
const built = await buildForBrowser();
if (built.code !== 0) fail(`The browser version could not be built:\n\n${built.output}`);
const { code } = await run('tsx', ['--tsconfig', 'tsconfig.node.json', 'e2e/shots.ts', ...process.argv.slice(2)], {
  env: { CHROMIUM: findChromium() },
});
process.exit(code);
