import type { Undo } from '@/platform/undo';

export type Broadcast<News> = { send(news: News): void; subscribe(listener: (news: News) => void): Undo };

/** Does something whose failure must not stop the recording. */
export function attempt(action: () => void): void {
  try {
    action();
  } catch {
    // The next fix, tick or change is another chance.
  }
}

/** Hands news to every listener, in the order of subscription. One that throws does not keep it from the others. */
export function broadcast<News>(): Broadcast<News> {
  const listeners = new Set<(news: News) => void>();
  return {
    send: (news) => {
      for (const listener of [...listeners]) attempt(() => listener(news));
    },
    subscribe: (listener) => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
