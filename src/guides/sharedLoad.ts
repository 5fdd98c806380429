import { valueStore } from '@/core/store';
import { useActivityRefresh } from '@/ui/foregroundRefresh';
import { useStore } from '@/ui/hooks';

type Shared<Value> = {
  value: Value | null;
  /** The newest load failed. What an earlier one brought stays. */
  failed: boolean;
  refreshing: boolean;
};

/**
 * A hook for what several screens show of the service: loaded once for all of them, at once when one comes to the front and then
 * every half minute.
 */
export function sharedLoad<Value>(load: () => Promise<Value>): () => Shared<Value> & { refresh: () => Promise<void> } {
  const state = valueStore<Shared<Value>>({ value: null, failed: false, refreshing: false });
  let underWay: Promise<void> | null = null;

  async function run(): Promise<void> {
    state.change({ refreshing: true });
    try {
      state.set({ value: await load(), failed: false, refreshing: false });
    } catch {
      state.change({ failed: true, refreshing: false });
    }
    underWay = null;
  }
  function refresh(): Promise<void> {
    underWay ??= run();
    return underWay;
  }

  return () => {
    useActivityRefresh(refresh);
    return { ...useStore(state), refresh };
  };
}
