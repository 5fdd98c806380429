// npm start: the app in a browser, with the whole outside world played on this machine.
import { buildForBrowser, fail, install, run } from './tools.mjs';

install();
console.log('Building the browser version …');
const built = await buildForBrowser();
if (built.code !== 0) fail(`The browser version could not be built:\n\n${built.output}`);
const { code } = await run('tsx', ['sandbox/main.ts']);
process.exit(code);
