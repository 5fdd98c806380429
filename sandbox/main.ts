import { startMetro } from './metro';
import { type Sandbox, startSandbox } from './server';

const metro = process.argv.includes('--from-sources') ? await startMetro() : undefined;

/** The wished port, or the next free one after it. */
async function startNear(port: number): Promise<Sandbox> {
  try {
    return await startSandbox({ port, metro });
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw error;
    return startNear(port + 1);
  }
}

const { url } = await startNear(Number(process.env.PORT ?? 8080));
console.log(`\nKelvaron runs at ${url}\n(Ctrl+C ends it.)`);
