import { askWebService, type WebAnswer } from '@/backend/webService';
import { APP_WEB_ORIGIN } from './origins';

/** Asks the public guide service, or tells it the text of a `body`. */
export const askGuideService = (path: string, limitMs: number, body?: string): Promise<WebAnswer | null> =>
  askWebService(`/api/public/${path}`, { origin: APP_WEB_ORIGIN, headers: { accept: 'application/json' }, body, limitMs });
