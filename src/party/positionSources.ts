import { appState } from '@/platform/appState';
import { location } from '@/platform/location';
import type { Undo } from '@/platform/undo';
import { addBgLocation, isBgLocationRunning, passFixesOn, requestTimeBasedUpdates } from '@/recording/background/backgroundLocation';
import { isRecordingActive, type LiveFix, subscribeFix } from '@/recording/position/fixBus';
import { liveFixOf } from '@/recording/positionForms';

/** With the screen off: a running recording, or the background location task. In front: a running recording, or a watch. */
type Source = 'recording' | 'background' | 'recordingInFront' | 'watch';

function bestSource(withScreenOff: boolean): Source | null {
  if (!withScreenOff && !appState.inForeground()) return null;
  if (isRecordingActive()) return withScreenOff ? 'recording' : 'recordingInFront';
  return withScreenOff ? 'background' : 'watch';
}

/** Hands on the phone's positions from one source at a time. */
export class PositionSources {
  /** The source that runs or starts. Null also after a failure, so that the next change of the situation tries again. */
  private source: Source | null = null;
  /** Ends the source that runs. */
  private end: Undo | null = null;
  /** What a start has obtained counts only while no other start or stop has followed. */
  private starts = 0;

  constructor(
    private readonly hear: (fix: LiveFix) => void,
    private readonly onChange: () => void,
  ) {}

  get isRunning(): boolean {
    return this.end !== null;
  }

  /** Brings the source in line with the recording, the app in front or behind, and the user's wish. */
  follow(withScreenOff: boolean): void {
    const best = bestSource(withScreenOff);
    if (best && best === this.source) return;
    this.stop();
    this.source = best;
    if (best === 'recording') this.run(passFixesOn(this.hear));
    if (best === 'recordingInFront') this.run(subscribeFix(this.hear));
    if (best === 'watch') this.startWatch();
    if (best === 'background') void this.startBackground();
  }

  stop(): void {
    this.starts += 1;
    this.source = null;
    this.end?.();
    this.end = null;
    this.onChange();
  }

  private run(end: Undo): void {
    this.end = end;
    this.onChange();
  }

  private startWatch(): void {
    const start = this.starts;
    const request = { accuracy: 'high', intervalMs: 3000, distanceM: 0 } as const;
    const end = location.watch(
      request,
      (at) => this.hear(liveFixOf(at)),
      () => start === this.starts && this.stop(),
    );
    this.run(end);
  }

  private async startBackground(): Promise<void> {
    const start = this.starts;
    const counts = () => start === this.starts;
    // Both at once: a recording that has just ended must find the next holder of the task, which could not start it behind.
    const [removeListener, releaseTiming] = await Promise.all([
      addBgLocation((at) => counts() && this.hear(liveFixOf(at))),
      requestTimeBasedUpdates(),
    ]);
    const end = () => {
      removeListener();
      releaseTiming();
    };
    const runs = counts() && (await isBgLocationRunning());
    if (runs && counts()) return this.run(end);
    end();
    if (!counts()) return;
    this.source = null;
    if (appState.inForeground()) this.startWatch();
  }
}
