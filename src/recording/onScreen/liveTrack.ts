import { accumulate, seedTourAcc, type TourAcc } from '../track/tourAcc';
import type { TrackFix } from '../track/trackTypes';

/** However fast fixes arrive, the screen looks at them this often at most. */
const REFRESH_MS = 400;

/** The fixes and figures of a running tour. Both are changed in place; `onRefresh` says when to look at them again. */
export class LiveTrack {
  readonly acc: TourAcc;

  private refreshedMs = 0;
  private nextRefresh: ReturnType<typeof setTimeout> | undefined;

  constructor(
    readonly fixes: TrackFix[],
    private readonly onRefresh: (track: LiveTrack) => void,
  ) {
    this.acc = seedTourAcc(fixes);
  }

  add(fix: TrackFix): void {
    this.fixes.push(fix);
    accumulate(this.acc, fix);
    if (Date.now() - this.refreshedMs >= REFRESH_MS) this.refresh();
    else this.nextRefresh ??= setTimeout(() => this.refresh(), REFRESH_MS);
  }

  refresh(): void {
    this.dropRefresh();
    this.refreshedMs = Date.now();
    this.onRefresh(this);
  }

  dropRefresh(): void {
    clearTimeout(this.nextRefresh);
    this.nextRefresh = undefined;
  }
}
