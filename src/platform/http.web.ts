import type { HttpOptions, HttpReply } from './contract';
import { failable } from './faults';
import { send } from './send';

export type { HttpOptions, HttpReply } from './contract';

export const { request } = failable('http', {
  request: (url: string, options?: HttpOptions): Promise<HttpReply> => send((...call) => fetch(...call), url, options),
});
