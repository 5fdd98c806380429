import type { Undo } from '@/platform/undo';
import type { Clock } from './clock';
import { accumulate, seedTourAcc, type TourAcc } from './track/tourAcc';
import type { TrackFix } from './track/trackTypes';

/** However fast fixes arrive, the screen looks at them this often at most. */
const REFRESH_MS = 400;

/** The fixes and figures of a running tour. Both are changed in place; `onRefresh` says when to look at them again. */
export class LiveTrack {
  readonly acc: TourAcc;
  /** Epoch ms of the newest fix; null while one is waited for. */
  lastFixMs: number | null;

  private refreshedMs = 0;
  private cancelRefresh: Undo | null = null;

  constructor(
    private readonly clock: Clock,
    readonly fixes: TrackFix[],
    private readonly onRefresh: (track: LiveTrack) => void,
  ) {
    this.acc = seedTourAcc(fixes);
    this.lastFixMs = fixes.at(-1)?.t ?? null;
  }

  add(fix: TrackFix): void {
    this.fixes.push(fix);
    accumulate(this.acc, fix);
    this.lastFixMs = fix.t;
    if (this.clock.now() - this.refreshedMs >= REFRESH_MS) this.refresh();
    else this.cancelRefresh ??= this.clock.after(REFRESH_MS, () => this.refresh());
  }

  refresh(): void {
    this.dropRefresh();
    this.refreshedMs = this.clock.now();
    this.onRefresh(this);
  }

  dropRefresh(): void {
    this.cancelRefresh?.();
    this.cancelRefresh = null;
  }
}
