import { fieldsOf } from '@/core/json';
import { storedValue } from '@/core/storedValue';
import { APP_WEB_ORIGIN } from '../origins';

const isClientKey = (entry: [string, unknown]): entry is [string, string] => /^[\w-]{16,64}$/.test(String(entry[1]));

/**
 * The client keys of requests for a place that wait for their answer, by event. Nothing else of them is stored. By its key the
 * service knows a request again, also when the app was killed in between.
 */
export const unansweredRequests = storedValue<ReadonlyMap<string, string>>(
  `kelvaron.unansweredRequests.v1:${APP_WEB_ORIGIN}`,
  new Map(),
  (text) => new Map(Object.entries(fieldsOf(text)).filter(isClientKey)),
  (keys) => JSON.stringify(Object.fromEntries(keys)),
);

export const keepUnanswered = (eventId: string, clientKey: string): void =>
  unansweredRequests.set(new Map(unansweredRequests.get()).set(eventId, clientKey));

export async function forgetUnanswered(eventId: string): Promise<void> {
  await unansweredRequests.load();
  const others = new Map(unansweredRequests.get());
  if (others.delete(eventId)) unansweredRequests.set(others);
}
