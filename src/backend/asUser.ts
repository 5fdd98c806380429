import type { HttpOptions, HttpReply } from '@/platform/contract';
import { request } from '@/platform/http';
import { ensureSession, refreshSession, type Session } from './auth';

/**
 * Calls the product's own web service in the user's name, that of a new anonymous user when nobody is signed in. A token that
 * is refused is renewed once. Fails with a `BackendError` when there is no token to be had.
 */
export async function requestAsUser(url: string, options: HttpOptions = {}): Promise<HttpReply> {
  const send = ({ access_token }: Session) =>
    request(url, { ...options, headers: { ...options.headers, authorization: `Bearer ${access_token}` } });
  const reply = await send(await ensureSession());
  const renewed = reply.status === 401 ? await refreshSession() : null;
  return renewed ? send(renewed) : reply;
}
