import type { HttpOptions, HttpReply } from './contract';

export type { HttpOptions, HttpReply } from './contract';

export function request(_url: string, _options?: HttpOptions): Promise<HttpReply> {
  throw new Error('http is being written');
}
