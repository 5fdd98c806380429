import type { AppState } from '@/platform/contract';
import { getBgLocationStartError, holdBgLocation, isBgLocationRunningAsNeeded, retryBgLocationStart } from './backgroundLocation';
import type { Clock } from './clock';
import { ensureAutoEndNotifyPermission } from './dayLoop/dayLoopNotice';
import { dayLoopEnabled } from './dayLoop/dayLoopPrefs';

/** The system starts a location service only for an app in front; its own dialogs put the app behind for a moment. */
const FOREGROUND_WAIT_MS = 1500;
const RETRY_MS = 4000;

/** A recording's hold on the background location task. */
export class LocationHold {
  private release: (() => void) | null = null;
  private isDropped = false;
  private isDown = false;
  private retriedMs = 0;

  constructor(
    private readonly clock: Clock,
    private readonly appState: AppState,
    private readonly onDown: (down: boolean) => void,
  ) {}

  async take(): Promise<void> {
    if (dayLoopEnabled.get()) await ensureAutoEndNotifyPermission();
    await this.untilInFront();
    const release = await holdBgLocation();
    const running = await isBgLocationRunningAsNeeded();
    if (!running) console.warn(`[record] location task did not start: ${getBgLocationStartError() ?? 'unknown'}`);
    this.release = release;
    if (this.isDropped) release();
    else this.setDown(!running);
  }

  drop(): void {
    this.release?.();
    this.setDown(false);
    this.isDropped = true;
  }

  /** Tries a task again that did not start, as often as makes sense. */
  retryIfDown(): void {
    const now = this.clock.now();
    if (!this.isDown || !this.appState.inForeground() || now - this.retriedMs < RETRY_MS) return;
    this.retriedMs = now;
    retryBgLocationStart().then(
      (running) => {
        if (running && !this.isDropped) this.setDown(false);
      },
      () => {},
    );
  }

  private setDown(down: boolean): void {
    this.isDown = down;
    this.onDown(down);
  }

  private untilInFront(): Promise<void> {
    if (this.appState.inForeground()) return Promise.resolve();
    return new Promise((resolve) => {
      const done = () => {
        stopWaiting();
        stopListening();
        resolve();
      };
      const stopWaiting = this.clock.after(FOREGROUND_WAIT_MS, done);
      const stopListening = this.appState.onChange((inForeground) => {
        if (inForeground) done();
      });
    });
  }
}
