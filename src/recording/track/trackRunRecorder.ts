import { haversine } from '@/core/geo';
import { computeStats } from './trackStats';
import type { TrackFix, TrackStats } from './trackTypes';

const MAX_ACCURACY_M = 30;
/** A fix nearer than both to the last one adds nothing. */
const MIN_STEP_M = 5;
const MIN_STEP_MS = 1000;

export type SourceFix = { lon?: number | null; lat?: number | null; alt?: number | null; accuracy?: number | null; speed?: number | null };

export type FixSource = {
  /** `clock` gives the seconds since the recording's first fix. */
  start(onFix: (fix: SourceFix) => void, clock: () => number): Promise<{ ok: boolean }>;
  stop(): void;
};

/** Records the fixes of any source in memory, without journal or background task. The user's tours go through `runningRecording`. */
export class RunRecorder {
  fixes: TrackFix[] = [];
  last: TrackFix | null = null;
  active = false;
  /** Epoch ms of the first fix or of the start; 0 while unset. */
  startT = 0;
  onUpdate: ((recorder: RunRecorder) => void) | null = null;

  get recording(): boolean {
    return this.active;
  }

  async start(source: FixSource, onUpdate: ((recorder: RunRecorder) => void) | null = null): Promise<{ ok: boolean }> {
    if (this.active) return { ok: true };
    this.onUpdate = onUpdate;
    this.fixes = [];
    this.last = null;
    this.startT = 0;
    this.active = true;
    let started = false;
    try {
      const result = await source.start(
        (fix) => this.handle(fix),
        () => (this.startT ? (Date.now() - this.startT) / 1000 : 0),
      );
      started = result.ok;
      return result;
    } finally {
      if (!started) this.active = false;
      else if (this.active) this.startT ||= Date.now();
    }
  }

  handle({ lon, lat, alt, accuracy, speed }: SourceFix): void {
    const t = Date.now();
    this.startT ||= t;
    if (lon == null || lat == null || (accuracy != null && accuracy > MAX_ACCURACY_M)) return;
    const fix: TrackFix = { lat, lon, t, ele: alt ?? undefined, accuracy: accuracy ?? undefined, speed };
    if (this.last && haversine(this.last, fix) < MIN_STEP_M && t - this.last.t < MIN_STEP_MS) return;
    this.fixes.push(fix);
    this.last = fix;
    this.onUpdate?.(this);
  }

  stop(source: FixSource): TrackFix[] {
    this.active = false;
    source.stop();
    return this.fixes;
  }

  liveStats(): TrackStats {
    return computeStats(this.fixes);
  }
}
