import { build } from 'esbuild';
import { bytes, type Reply } from './reply';

/** The script of a page that the sandbox serves, put together when it is first asked for. */
export function pageScript(entry: string): () => Promise<Reply> {
  const bundle = () => build({ entryPoints: [entry], bundle: true, write: false, format: 'iife', minify: true });
  let made: ReturnType<typeof bundle> | undefined;
  return async () => {
    made ??= bundle();
    return bytes((await made).outputFiles[0]!.contents, 'text/javascript; charset=utf-8');
  };
}
