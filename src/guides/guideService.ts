import { request } from '@/platform/http';
import { APP_WEB_ORIGIN } from './origins';

/** The JSON is null when the body was something else. */
export type ServiceAnswer = { status: number; ok: boolean; json: unknown };

/**
 * Asks the public guide service, or tells it the text of a `body`. Null when no whole answer came in time: it may then have heard
 * all the same.
 */
export async function askGuideService(path: string, timeoutMs: number, body?: string): Promise<ServiceAnswer | null> {
  const headers = { accept: 'application/json' };
  const sending = { method: 'POST', headers: { ...headers, 'content-type': 'application/json' }, body };
  try {
    const signal = AbortSignal.timeout(timeoutMs);
    const reply = await request(`${APP_WEB_ORIGIN}/api/public/${path}`, { ...(body === undefined ? { headers } : sending), signal });
    return { status: reply.status, ok: reply.ok, json: jsonOf(await reply.text()) };
  } catch {
    return null;
  }
}

function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
