import { readdirSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { BrowserContext } from '@playwright/test';
import { build } from 'esbuild';
import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { inBrowser } from './inBrowser';
import { median } from './median';

const RELOADS = 15;
const SETTLE_MS = 600;
const PEAK = '羊蹄山';

/** A page of the bare library that draws the same words: what no app on it can beat. */
const PLAIN_PAGE = `
  import { AppRegistry, Pressable, Text, View } from 'react-native-web';
  const Plain = () => (
    <View>
      <Text>${PEAK}</Text>
      {['Map', 'Plans', 'Record', 'Events', 'My'].map((name) => <Pressable key={name} testID={'tab-' + name.toLowerCase()}><Text>{name}</Text></Pressable>)}
    </View>
  );
  AppRegistry.registerComponent('plain', () => Plain);
  AppRegistry.runApplication('plain', { rootTag: document.getElementById('root') });`;

async function servePlainPage(): Promise<{ url: string; close: () => void }> {
  const { outputFiles } = await build({
    stdin: { contents: PLAIN_PAGE, loader: 'jsx', resolveDir: process.cwd() },
    bundle: true,
    minify: true,
    write: false,
    jsx: 'automatic',
    define: { 'process.env.NODE_ENV': '"production"' },
    resolveExtensions: ['.web.js', '.js'],
  });
  const script = outputFiles[0]!.text;
  const server = createServer((request, reply) => {
    reply.setHeader('content-type', request.url === '/plain.js' ? 'text/javascript; charset=utf-8' : 'text/html; charset=utf-8');
    reply.end(request.url === '/plain.js' ? script : '<!doctype html><div id="root"></div><script src="/plain.js"></script>');
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));
  return { url: `http://localhost:${(server.address() as AddressInfo).port}/`, close: () => server.close() };
}

/** Notes in the page itself when tab bar and peak name are there: a question from outside would hold up what it measures. */
function noteWhenDrawn(peak: string): void {
  const drawn = document.querySelector('[data-testid=tab-map]') && document.body?.textContent?.includes(peak);
  if (drawn) document.documentElement.dataset.drawnAfterMs = String(performance.now());
  else requestAnimationFrame(() => noteWhenDrawn(peak));
}

/** Milliseconds from opening the page to the frame in which tab bar and peak name are there; the median of several. */
async function drawnAfterMs(context: BrowserContext, open: (app: AppOnPhone) => Promise<unknown>, url: string): Promise<number> {
  const page = await context.newPage();
  await open(new AppOnPhone(page, url));
  const address = page.url();
  const times: number[] = [];
  for (let i = 0; i < RELOADS; i++) {
    await page.goto('about:blank');
    await page.waitForTimeout(SETTLE_MS);
    await page.goto(address);
    await page.waitForTimeout(SETTLE_MS);
    times.push(await page.evaluate(() => Number(document.documentElement.dataset.drawnAfterMs)));
  }
  await page.close();
  return median(times);
}

export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const plain = await servePlainPage();
    const context = await browser.newContext(HANDSET);
    await context.addInitScript(`${noteWhenDrawn}; noteWhenDrawn(${JSON.stringify(PEAK)})`);
    const bareMs = await drawnAfterMs(context, ({ page }) => page.goto(plain.url), plain.url);
    const appMs = await drawnAfterMs(context, (app) => app.open(), url);
    plain.close();

    const scripts = 'dist/_expo/static/js/web';
    const start = readdirSync(scripts).find((name) => /^index-.*\.js$/.test(name))!;
    return [
      `tab bar and peak name drawn: ${(appMs / bareMs).toFixed(1)} × a plain page of the same library (${appMs.toFixed(0)} ms, ${bareMs.toFixed(0)} ms)`,
      `start bundle: ${(statSync(`${scripts}/${start}`).size / 1e6).toFixed(2)} MB`,
    ];
  });
