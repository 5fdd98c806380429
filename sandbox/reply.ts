import { isRecord } from '@/core/json';

export type Call = {
  method: string;
  host: string;
  path: string;
  query: URLSearchParams;
  /** Names in lower case. */
  headers: Record<string, string>;
  body: Uint8Array;
};

export type Reply = { status?: number; headers?: Record<string, string>; body?: string | Uint8Array };

export type Handler = (call: Call) => Reply | Promise<Reply>;

export const json = (value: unknown, status = 200): Reply => ({
  status,
  headers: { 'content-type': 'application/json' },
  body: JSON.stringify(value),
});

export const html = (text: string, status = 200): Reply => ({
  status,
  headers: { 'content-type': 'text/html; charset=utf-8' },
  body: text,
});

export const bytes = (body: Uint8Array, type: string): Reply => ({ headers: { 'content-type': type }, body });

export const notFound = (): Reply => html('<!doctype html><title>Not found</title><p>Nothing is published here.</p>', 404);

/** The call's JSON body as a record; empty when there is none. */
export function bodyOf(call: Call): Record<string, unknown> {
  const text = new TextDecoder().decode(call.body);
  return recordOf(text ? JSON.parse(text) : {});
}

export const recordOf = (value: unknown): Record<string, unknown> => (isRecord(value) ? value : {});
