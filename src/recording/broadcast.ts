import { listeners } from '@/platform/listeners';

/** Does something whose failure must not stop the recording. */
export function attempt(action: () => void): void {
  try {
    action();
  } catch {
    // The next fix, tick or change is another chance.
  }
}

/** Hands news to every listener, in the order of subscription. One that throws does not keep it from the others. */
export function broadcast<News>() {
  const { add, tell } = listeners<News>();
  return { send: tell, subscribe: (listener: (news: News) => void) => add((news) => attempt(() => listener(news))) };
}
