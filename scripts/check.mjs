// npm run check: types, lint, format, import cycles and layers, all at once.
import { install, run } from './tools.mjs';

const CHECKS = {
  'types in the browser': ['tsc', ['-p', 'tsconfig.web.json', '--noEmit']],
  'types on the phone': ['tsc', ['-p', 'tsconfig.phone.json', '--noEmit']],
  'types of tests and tools': ['tsc', ['-p', 'tsconfig.node.json', '--noEmit']],
  'lint, format, import cycles': ['biome', ['ci', '--colors=off', '.']],
  layers: ['node', ['scripts/layers.mjs']],
};

install();
const results = await Promise.all(
  Object.entries(CHECKS).map(async ([name, [command, args]]) => ({ name, ...(await run(command, args, { quiet: true })) })),
);
for (const { name, code, output } of results) {
  console.log(code === 0 ? `ok      ${name}` : `FAILED  ${name}\n\n${output}`);
}
process.exit(results.some(({ code }) => code !== 0) ? 1 : 0);
