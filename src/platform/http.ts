import { fetch } from 'expo/fetch';
import type { HttpOptions, HttpReply } from './contract';
import { send } from './send';

export type { HttpOptions, HttpReply } from './contract';

export const request = (url: string, options?: HttpOptions): Promise<HttpReply> => send(fetch, url, options);
