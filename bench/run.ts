const name = process.argv[2];
const bench = (await import(`./${name}.bench.ts`)) as { default: () => Promise<string[]> };
for (const line of await bench.default()) console.log(`  ${line}`);
process.exit(0);
