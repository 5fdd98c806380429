// @vitest-environment node
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import { WebSocket, WebSocketServer } from 'ws';
import { HOSTS } from './hosts';
import { type Sandbox, startSandbox } from './server';

let sandbox: Sandbox;
const world = (orders: object) => fetch(`${sandbox.url}/~control`, { method: 'POST', body: JSON.stringify(orders) });
const ask = (address: string, options?: RequestInit) => fetch(`${sandbox.url}/~/${address}`, options);

beforeAll(async () => {
  HOSTS['echo.example'] = ({ method, path, query, headers, body }) => ({
    headers: { 'content-type': 'text/plain' },
    body: [method, path, query.get('q'), headers['x-mark'], new TextDecoder().decode(body)].join(' '),
  });
  HOSTS['echo.example/moved'] = () => ({ status: 302, headers: { location: 'https://echo.example/here?q=1' } });
  sandbox = await startSandbox({ port: 0 });
});
beforeEach(() => world({ reset: true }));
afterAll(() => sandbox.close());

test('a request reaches its host whole; a redirect leads on within the sandbox', async () => {
  const sent = await ask('echo.example/a/b?q=雪', { method: 'POST', headers: { 'x-mark': 'm' }, body: 'text' });
  expect(await sent.text()).toBe('POST /a/b 雪 m text');
  expect(await (await ask('echo.example/moved')).text()).toBe('GET /here 1  ');
});

test('an ordered failure meets as many requests as ordered, and only below its path', async () => {
  await world({ fail: { path: 'echo.example/a', times: 2, as: 'status:503' } });
  expect((await ask('echo.example/b')).status).toBe(200);
  expect((await ask('echo.example/a/1')).status).toBe(503);
  expect((await ask('echo.example/a/2')).status).toBe(503);
  expect((await ask('echo.example/a/3')).status).toBe(200);

  await world({ fail: { path: 'echo.example', as: 'html' } });
  expect((await ask('echo.example/a')).headers.get('content-type')).toMatch('text/html');

  await world({ fail: { path: 'echo.example', as: 'cut' } });
  await expect(ask('echo.example/a').then((reply) => reply.text())).rejects.toThrow('terminated');
});

test('without signal nothing answers, until it is back', async () => {
  await world({ signal: false });
  await expect(ask('echo.example/')).rejects.toThrow();
  await world({ signal: true });
  expect((await ask('echo.example/')).status).toBe(200);
});

test('an order that makes no sense is refused and changes nothing', async () => {
  for (const order of [
    { wether: 'storm' },
    { weather: 'sunny' },
    { fail: { path: 'echo.example', as: 'nicely' } },
    { fail: { as: 'cut' } },
  ]) {
    expect((await world({ ...order, signal: false })).status).toBe(400);
  }
  expect((await ask('echo.example/')).status).toBe(200);
});

test('what the web origin has not published looks like a page, or is honestly missing', async () => {
  const unpublished = () => ask('kelvaron.example/terrain/atlantis/atlantis.meta.json');
  expect([(await unpublished()).status, (await unpublished()).headers.get('content-type')]).toEqual([200, 'text/html; charset=utf-8']);
  await world({ unpublished: '404' });
  expect((await unpublished()).status).toBe(404);
  const style = await (await ask('kelvaron.example/opsmap/native-pack-style.json')).json();
  expect(style).toMatchObject({ version: 8, sources: {} });
});

test('only files of the app and of the page are served', async () => {
  expect((await fetch(`${sandbox.url}/..%2fpackage.json`)).status).toBe(404);
  expect((await fetch(`${sandbox.url}/~page/..%2fmain.ts`)).status).toBe(404);
});

test('while the app is being worked on, its files and the news of changes come from Metro', async () => {
  const metro = createServer((request, response) => {
    response.writeHead(201, { 'x-from': 'metro' });
    request.pipe(response);
  }).listen(0, 'localhost');
  new WebSocketServer({ server: metro }).on('connection', (socket, { url }) => {
    socket.on('message', (message) => socket.send(`${url} ${message}`));
  });
  await new Promise((resolve) => metro.once('listening', resolve));
  const working = await startSandbox({ port: 0, metro: (metro.address() as AddressInfo).port });

  const reply = await fetch(`${working.url}/symbolicate`, { method: 'POST', body: 'stack' });
  expect([reply.status, reply.headers.get('x-from'), await reply.text()]).toEqual([201, 'metro', 'stack']);
  expect((await fetch(`${working.url}/~page/index.js`)).headers.get('x-from')).toBeNull();

  const socket = new WebSocket(`${working.url}/hot`);
  socket.on('open', () => socket.send('hello'));
  expect(String(await new Promise((resolve) => socket.once('message', resolve)))).toBe('/hot hello');

  socket.terminate();
  await working.close();
  metro.close();
});
