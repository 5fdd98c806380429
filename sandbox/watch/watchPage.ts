import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { pageScript } from '../pageScript';
import { bodyOf, type Handler, html, json, notFound } from '../reply';
import { newsOf } from './links';

const PAGE = join(import.meta.dirname, 'page');
const script = pageScript(join(PAGE, 'watch.ts'));

/** The page behind a watch link. It sends the link's secret in the body, where no log keeps it. */
export const watchPage: Handler = async (call) => {
  if (call.method === 'POST') return json(newsOf(bodyOf(call).token));
  if (call.path === '/watch/') return html(await readFile(join(PAGE, 'watch.html'), 'utf8'));
  if (call.path === '/watch/watch.js') return script();
  return notFound();
};
