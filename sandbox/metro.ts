import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { watch } from 'node:fs';
import { request as ask, type IncomingMessage, type ServerResponse } from 'node:http';
import { connect } from 'node:net';
import type { Duplex } from 'node:stream';
import { WebSocket } from 'ws';
import { gatedPage } from './appFiles';
import type { Reply } from './reply';

const HOST = 'localhost';

/** Starts what builds the app from its sources and brings each change into the browser. Resolves with its port after the first build. */
export async function startMetro(): Promise<number> {
  const metro = spawn('expo', ['start', '--localhost', '--port', '0'], {
    env: {
      ...process.env,
      // On a build server it would not look for changes.
      CI: '',
      // Else it fetches a debugger for phones.
      EXPO_UNSTABLE_HEADLESS: '1',
    },
    stdio: ['ignore', 'pipe', 'inherit'],
    shell: process.platform === 'win32',
  });
  metro.on('exit', (code) => process.exit(code ?? 1));
  // It would live on by itself.
  process.on('exit', () => metro.kill());
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit());
  const port = await new Promise<number>((resolve) => {
    metro.stdout.on('data', (chunk) => {
      const address = /http:\/\/localhost:(\d+)/.exec(String(chunk));
      if (address) resolve(Number(address[1]));
    });
  });
  metro.stdout.pipe(process.stdout);
  const address = `http://${HOST}:${port}`;
  const script = address + /<script src="([^"]+)"/.exec(await pageOf(port))![1];
  await (await fetch(script)).arrayBuffer();
  // When the only page leaves while a change is under way, Metro tells no later page of changes. This listener never leaves.
  const listener = new WebSocket(`${address}/hot`);
  listener.on('open', () => listener.send(JSON.stringify({ type: 'register-entrypoints', entryPoints: [script] })));
  return port;
}

const pageOf = async (port: number): Promise<string> => (await fetch(`http://${HOST}:${port}`)).text();

/** The app's page, which also shows what keeps the sources from being built. */
export const developmentPage = async (port: number): Promise<Reply> =>
  gatedPage((await pageOf(port)).replace('<script', '<script src="/~page/buildErrors.js"></script><script'));

/** Answers when a source has changed. */
export async function sourcesChanged(): Promise<Reply> {
  const watcher = watch('src', { recursive: true });
  await once(watcher, 'change');
  watcher.close();
  return { status: 204 };
}

/** Hands a request on, and the answer back. */
export function askMetro(port: number, request: IncomingMessage, response: ServerResponse): void {
  const { url: path, method, headers } = request;
  const asked = ask({ host: HOST, port, path, method, headers }, (reply) => {
    response.writeHead(reply.statusCode!, reply.headers);
    reply.pipe(response);
  });
  asked.on('error', () => response.destroy());
  request.pipe(asked);
}

/** Joins a WebSocket of the app to Metro, which tells it of changes there. */
export function connectToMetro(port: number, { url, rawHeaders }: IncomingMessage, connection: Duplex): void {
  const metro = connect(port, HOST, () => {
    const headers = rawHeaders.map((part, at) => part + (at % 2 ? '\r\n' : ': ')).join('');
    metro.write(`GET ${url} HTTP/1.1\r\n${headers}\r\n`);
    metro.pipe(connection).pipe(metro);
  });
  metro.on('error', () => connection.destroy());
  connection.on('error', () => metro.destroy());
}
