import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { build } from 'esbuild';
import { bodyOf, bytes, type Handler, html, json, notFound } from '../reply';
import { newsOf } from './links';

const PAGE = join(import.meta.dirname, 'page');

/** The page behind a watch link. It sends the link's secret in the body, where no log keeps it. */
export const watchPage: Handler = async (call) => {
  if (call.method === 'POST') {
    const news = newsOf(bodyOf(call).token);
    return news ? json(news) : notFound();
  }
  if (call.path === '/watch/') return html(await readFile(join(PAGE, 'watch.html'), 'utf8'));
  if (call.path === '/watch/watch.js') return bytes(await script(), 'text/javascript; charset=utf-8');
  return notFound();
};

let bundle: ReturnType<typeof bundleScript> | undefined;

/** The page's own script, put together when it is first asked for. */
async function script(): Promise<Uint8Array> {
  bundle ??= bundleScript();
  return (await bundle).outputFiles[0]!.contents;
}

const bundleScript = () => build({ entryPoints: [join(PAGE, 'watch.ts')], bundle: true, write: false, format: 'iife', minify: true });
