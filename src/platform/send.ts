import { joined } from './bytes';
import type { HttpOptions, HttpReply } from './contract';

/** What both runtimes' `fetch` have in common, as far as it is used here. */
export type Fetch = (
  url: string,
  init: {
    method?: string;
    headers?: Record<string, string>;
    body?: string | Uint8Array<ArrayBuffer>;
    signal: AbortSignal;
    redirect?: 'error';
  },
) => Promise<{
  status: number;
  ok: boolean;
  headers: { get(name: string): string | null };
  body: { getReader(): { read(): Promise<{ done: boolean; value?: Uint8Array }> } } | null;
}>;

const IDLE_MS = 30_000;

export async function send(fetch: Fetch, url: string, { signal, idleMs = IDLE_MS, ...options }: HttpOptions = {}): Promise<HttpReply> {
  const connection = new AbortController();

  /** Waits for the server's next sign of life, and hangs up when the caller aborts or nothing comes. */
  function next<Step>(step: () => Promise<Step>): Promise<Step> {
    return new Promise((resolve, reject) => {
      const hangUp = (name: string, message: string) => {
        rest();
        connection.abort();
        reject(Object.assign(new Error(message), { name }));
      };
      const onAbort = () => hangUp('AbortError', 'the request was aborted');
      const timer = setTimeout(() => hangUp('TimeoutError', `the server sent nothing for ${idleMs} ms`), idleMs);
      const rest = () => {
        clearTimeout(timer);
        signal?.removeEventListener('abort', onAbort);
      };
      if (signal?.aborted) return onAbort();
      signal?.addEventListener('abort', onAbort);
      step().then(resolve, reject).finally(rest);
    });
  }

  const reply = await next(() => fetch(url, { ...options, body: options.body as Uint8Array<ArrayBuffer>, signal: connection.signal }));

  async function bytes(): Promise<Uint8Array<ArrayBuffer>> {
    const reader = reply.body?.getReader();
    const pieces: Uint8Array[] = [];
    while (reader) {
      const { done, value } = await next(() => reader.read());
      if (done || !value) break;
      pieces.push(value);
    }
    const whole = joined(pieces);
    // The phone passes off as whole what had come of a body whose connection broke before anybody read it.
    if (whole.length < promisedBytes(reply.headers)) throw new Error('the connection broke within the reply');
    return whole;
  }
  const text = async () => new TextDecoder().decode(await bytes());

  return {
    status: reply.status,
    ok: reply.ok,
    header: (name) => reply.headers.get(name),
    bytes,
    text,
    json: async () => JSON.parse(await text()),
  };
}

/** How long the body is at least, as far as the server has said; a packed one is counted packed. */
const promisedBytes = (headers: { get(name: string): string | null }): number =>
  headers.get('content-encoding') ? 0 : Number(headers.get('content-length'));
