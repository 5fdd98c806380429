import { roundHalfUp } from '@/core/numbers';
import type { AppState, Battery } from '@/platform/contract';
import type { Undo } from '@/platform/undo';
import { writeActiveMarker } from './activeMarker';
import type { Clock } from './clock';
import { trimFixes } from './dayLoop/dayLoop';
import { DayLoopBridge, type DayLoopSeeds } from './dayLoopBridge';
import { asActivity, type FinishedRecording, trackFixesOf, trackFixOf } from './finishedRecording';
import type { JournalFixRow, ParsedJournal } from './journalText';
import { LiveTrack } from './liveTrack';
import { LocationHold } from './locationHold';
import { activeSessionPath, goOnUnwatched, RECORDING_LIMIT_S, registerSink, setSessionPaused, startSession } from './session';
import type { CaptureState } from './tourCapture';
import { elapsedS } from './track/tourAcc';
import type { Activity, EndReason } from './track/trackTypes';

const TICK_MS = 1000;
const MINUTE_MS = 60_000;

export type Follower = {
  show(change: Partial<CaptureState>): void;
  /** Fixes or figures have changed. */
  showTrack(track: LiveTrack): void;
  /** The day loop has ended the tour for good, or sixteen hours are over. */
  end(reason: 'auto_vehicle' | 'limit_16h'): void;
};

/**
 * One recording while the screen follows it: its live track, its day loop, its hold on the location task, its clock. The
 * recording itself is in session.ts and goes on when the screen leaves it.
 */
export class FollowedRecording {
  readonly dayLoop: DayLoopBridge;
  readonly hold: LocationHold;

  private readonly startedAtMs: number;
  private readonly activity: Activity;
  private readonly track: LiveTrack;
  private pausedBy: 'user' | 'dayLoop' | null = null;
  private isMarked = false;
  private undos: Undo[];

  /** Nothing may wait between the reading of the journal and this: a fix would be lost or come twice. */
  constructor(
    readonly path: string,
    journal: ParsedJournal,
    private readonly services: { clock: Clock; appState: AppState; battery: Battery },
    private readonly follower: Follower,
  ) {
    const { clock, appState } = services;
    this.startedAtMs = journal.header.startedAtMs;
    this.activity = asActivity(journal.header.activity);
    this.track = new LiveTrack(clock, trackFixesOf(journal), (track) => follower.showTrack(track));
    this.hold = new LocationHold(clock, appState, (serviceDown) => follower.show({ serviceDown }));
    this.dayLoop = new DayLoopBridge(clock, {
      pausedBy: () => this.pausedBy,
      pause: () => this.pause('dayLoop'),
      resume: () => this.goOn(),
      finish: () => follower.end('auto_vehicle'),
      show: (view) => follower.show(view),
    });
    startSession({ startedAtMs: this.startedAtMs, path }, journal);
    this.undos = [registerSink((row) => this.add(row))];
  }

  begin(seeds: DayLoopSeeds): void {
    this.dayLoop.begin(this.startedAtMs, seeds);
  }

  /** It went on without a screen. */
  takeUp(journal: ParsedJournal): void {
    if (journal.paused) this.pausedBy = journal.autoPaused ? 'dayLoop' : 'user';
    this.dayLoop.takeUp(journal, false);
  }

  /** It had ended, and the user goes on with it. */
  continue(journal: ParsedJournal): void {
    setSessionPaused(false, this.services.clock.now());
    this.dayLoop.takeUp(journal, true);
  }

  /** Shows the recording and keeps an eye on it. */
  goLive(): void {
    const { clock } = this.services;
    this.follower.show({
      recording: true,
      activity: this.activity,
      paused: this.pausedBy !== null,
      elapsedS: this.elapsedS(),
      silentS: null,
    });
    this.track.refresh();
    const everyMinute = () => {
      void this.readBattery();
      if (!this.isMarked) this.mark();
    };
    everyMinute();
    this.undos.push(
      clock.every(TICK_MS, () => this.tick()),
      clock.every(MINUTE_MS, everyMinute),
    );
  }

  /** Without its marker a recording cannot go on by itself after a kill: a write that fails is repeated. */
  mark(): void {
    const { path, activity, startedAtMs } = this;
    this.isMarked = true;
    writeActiveMarker({ id: `tour-${startedAtMs}`, activity, startedAtMs, path }).catch(() => {
      this.isMarked = false;
    });
  }

  elapsedS = (): number => Math.floor((this.services.clock.now() - this.startedAtMs) / 1000);

  isOverdue = (): boolean => this.elapsedS() > RECORDING_LIMIT_S;

  private add(row: JournalFixRow): void {
    this.track.add(trackFixOf(row, this.startedAtMs));
    if (row.t > RECORDING_LIMIT_S) this.follower.end('limit_16h');
  }

  private tick(): void {
    const { lastFixMs } = this.track;
    const isSilent = this.pausedBy === null && lastFixMs !== null;
    const silentS = isSilent ? Math.floor((this.services.clock.now() - lastFixMs) / 1000) : null;
    this.follower.show({ elapsedS: this.elapsedS(), silentS });
    if (this.isOverdue()) {
      this.follower.end('limit_16h');
      return;
    }
    this.dayLoop.tick();
    this.hold.retryIfDown();
  }

  private async readBattery(): Promise<void> {
    const { battery } = this.services;
    const lowPower = await battery.lowPower().catch(() => false);
    const level = await battery.level().catch(() => null);
    this.follower.show({ lowPower, batteryPct: level === null || level < 0 ? null : roundHalfUp(level * 100) });
  }

  pause(who: 'user' | 'dayLoop'): void {
    if (who === 'user' && this.pausedBy) return;
    setSessionPaused(true, this.services.clock.now(), who === 'dayLoop');
    this.pausedBy = who;
    this.follower.show({ paused: true, silentS: null });
  }

  /** Also takes back an automatic end: whoever goes on would lose all that comes after it. */
  resume(): void {
    if (!this.pausedBy) return;
    this.dayLoop.undoAutoEnd();
    if (this.pausedBy) this.goOn();
    this.dayLoop.userResumed();
  }

  private goOn(): void {
    setSessionPaused(false, this.services.clock.now());
    this.pausedBy = null;
    this.track.lastFixMs = null;
    this.follower.show({ paused: false, silentS: null });
  }

  finish(reason: EndReason): FinishedRecording {
    const { path, startedAtMs, activity, track } = this;
    const end = this.dayLoop.close(reason);
    this.follower.show({ elapsedS: roundHalfUp(elapsedS(track.acc)) });
    return { fixes: trimFixes(track.fixes, end.trimAt), startedAtMs, activity, path, ...end };
  }

  /** The screen no longer follows; a recording that has not ended goes on, and so does its hold on the location task. */
  leave(): void {
    for (const undo of this.undos) undo();
    this.undos = [];
    this.track.dropRefresh();
    this.dayLoop.detach();
    if (this.pausedBy === 'dayLoop' && activeSessionPath() === this.path) goOnUnwatched();
  }
}
