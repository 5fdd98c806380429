import { appState } from '@/platform/appState';
import { ensureAutoEndNotifyPermission } from '../dayLoop/dayLoopNotice';
import { dayLoopEnabled } from '../dayLoop/dayLoopPrefs';
import { getBgLocationStartError, holdBgLocation, isBgLocationRunningAsNeeded, retryBgLocationStart } from './backgroundLocation';

/** The system starts a location service only for an app in front; its own dialogs put the app behind for a moment. */
const FOREGROUND_WAIT_MS = 1500;
const RETRY_MS = 4000;

/** Has the background location task serve a recording, until the recording ends and stops it. */
export class LocationHold {
  private isDown = false;
  private retriedMs = 0;

  constructor(private readonly onDown: (down: boolean) => void) {}

  async take(): Promise<void> {
    if (dayLoopEnabled.get()) await ensureAutoEndNotifyPermission();
    await untilInFront();
    await holdBgLocation();
    const running = await isBgLocationRunningAsNeeded();
    if (!running) console.warn(`[record] location task did not start: ${getBgLocationStartError() ?? 'unknown'}`);
    this.setDown(!running);
  }

  /** Tries a task again that did not start, as often as makes sense. */
  retryIfDown(): void {
    const now = Date.now();
    if (!this.isDown || !appState.inForeground() || now - this.retriedMs < RETRY_MS) return;
    this.retriedMs = now;
    retryBgLocationStart().then(
      (running) => {
        if (running) this.setDown(false);
      },
      () => {},
    );
  }

  private setDown(down: boolean): void {
    this.isDown = down;
    this.onDown(down);
  }
}

function untilInFront(): Promise<void> {
  if (appState.inForeground()) return Promise.resolve();
  return new Promise((resolve) => {
    const done = () => {
      clearTimeout(timeout);
      stopListening();
      resolve();
    };
    const timeout = setTimeout(done, FOREGROUND_WAIT_MS);
    const stopListening = appState.onChange((inForeground) => {
      if (inForeground) done();
    });
  });
}
