// npm start: the app in a browser, with the whole outside world played on this machine. A change in src/ shows there at once.
import { install, run } from './tools.mjs';

install();
console.log('Building the app …');
const { code } = await run('tsx', ['sandbox/main.ts', '--from-sources']);
process.exit(code);
