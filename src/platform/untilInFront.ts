import { appState } from './appState';

/** Resolves as soon as the user can see the app, at once if that is so now. */
export const untilInFront = (): Promise<void> =>
  new Promise((resolve) => {
    if (appState.inForeground()) return resolve();
    const stop = appState.onChange((inForeground) => {
      if (!inForeground) return;
      stop();
      resolve();
    });
  });
