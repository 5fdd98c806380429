// npm run shots [screen …]: photographs the screens in four languages, at phone width and with large text, into shots/.
import { findChromium, install, requireBrowserBuild, run } from './tools.mjs';

install();
await requireBrowserBuild();
const { code } = await run('tsx', ['--tsconfig', 'tsconfig.node.json', 'e2e/shots.ts', ...process.argv.slice(2)], {
  env: { CHROMIUM: findChromium() },
});
process.exit(code);
