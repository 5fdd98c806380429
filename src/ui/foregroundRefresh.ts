import { useIsFocused } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { appState } from '@/platform/appState';

/** From the end of one run to the start of the next. */
export const ACTIVITY_REFRESH_MS = 30_000;

/**
 * Runs `refresh` at once when it becomes active and again a while after each run has ended. Runs never overlap: one
 * asked for during another follows it directly. A run that fails counts as done.
 */
export function createForegroundRefresh(refresh: () => unknown, intervalMs = ACTIVITY_REFRESH_MS) {
  let active = false;
  let stopped = false;
  let running = false;
  let queued = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function run() {
    clearTimeout(timer);
    if (!active) return;
    if (running) {
      queued = true;
      return;
    }
    running = true;
    try {
      await refresh();
    } catch {}
    running = false;
    if (active) timer = setTimeout(run, queued ? 0 : intervalMs);
    queued = false;
  }

  function setActive(next: boolean) {
    if (stopped || next === active) return;
    active = next;
    if (active) run();
    else {
      clearTimeout(timer);
      queued = false;
    }
  }

  return {
    setActive,
    stop() {
      setActive(false);
      stopped = true;
    },
  };
}

/** Keeps the focused screen's lists current while the app is in the foreground. */
export function useActivityRefresh(refresh: () => unknown, enabled = true, intervalMs = ACTIVITY_REFRESH_MS): void {
  const latest = useRef(refresh);
  latest.current = refresh;
  const wanted = useIsFocused() && enabled;

  useEffect(() => {
    if (!wanted) return;
    const controller = createForegroundRefresh(() => latest.current(), intervalMs);
    controller.setActive(appState.inForeground());
    const stopListening = appState.onChange(controller.setActive);
    return () => {
      stopListening();
      controller.stop();
    };
  }, [wanted, intervalMs]);
}
