import type { Undo } from '@/platform/undo';

export type Broadcast<News> = { send(news: News): void; subscribe(listener: (news: News) => void): Undo };

/** Calls a listener whose own failure is none of the recording's business. */
export function tell<News>(listener: (news: News) => void, news: News): void {
  try {
    listener(news);
  } catch {
    // The others still have to hear it, and the next news comes anyway.
  }
}

/** Hands news to every listener, in the order of subscription. */
export function broadcast<News>(): Broadcast<News> {
  const listeners = new Set<(news: News) => void>();
  return {
    send: (news) => {
      for (const listener of [...listeners]) tell(listener, news);
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
