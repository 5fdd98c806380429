// npm start: the app in a browser, with the whole outside world played on this machine.
import { install, requireBrowserBuild, run } from './tools.mjs';

install();
console.log('Building the browser version …');
await requireBrowserBuild();
const { code } = await run('tsx', ['sandbox/main.ts']);
process.exit(code);
