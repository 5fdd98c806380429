import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/accountData';
import { roundHalfUp } from '@/core/numbers';
import { valueStore } from '@/core/store';
import { appState } from '@/platform/appState';
import { battery } from '@/platform/battery';
import type { AppState, Battery, Location } from '@/platform/contract';
import { location } from '@/platform/location';
import type { Undo } from '@/platform/undo';
import { type ActiveRecordingMarker, clearMarkerFor, readActiveMarker, removeActiveMarker, writeActiveMarker } from './activeMarker';
import { forceStopBgLocation, getLastKnown, isBgLocationRunning } from './backgroundLocation';
import { type Clock, systemClock } from './clock';
import { trimFixes } from './dayLoop';
import { DayLoopBridge, type DayLoopSeeds } from './dayLoopBridge';
import { onAutoEndUndo } from './dayLoopNotice';
import { subscribeDayLoop } from './dayLoopPrefs';
import { asActivity, type FinishedRecording, trackFixesOf, trackFixOf } from './finishedRecording';
import { isRecordingActive, lastFix, publishFix, setRecordingActive } from './fixBus';
import { deleteJournal, finalizeAndDelete, openJournal, readJournal } from './journal';
import { type JournalFixRow, type JournalHeader, newJournal, type ParsedJournal } from './journalText';
import { LiveTrack } from './liveTrack';
import { LocationHold } from './locationHold';
import {
  activeSessionPath,
  claimUiSession,
  endSession,
  liveFixOf,
  RECORDING_LIMIT_S,
  registerSink,
  releaseUiSession,
  setSessionPaused,
  startSession,
  subscribeRecordingWriteState,
  writeDownLateFixes,
} from './session';
import { elapsedS } from './tourAcc';
import { type CaptureState, IDLE_CAPTURE, type TourCapture } from './tourCapture';
import type { EndReason } from './trackTypes';
import { UnfinishedRecordings } from './unfinishedRecordings';

const TICK_MS = 1000;
const MINUTE_MS = 60_000;
/** A position on the bus that is younger than this needs no stand-in at the start. */
const FRESH_FIX_MS = 60_000;

export type CaptureServices = { clock: Clock; location: Location; appState: AppState; battery: Battery };

/** The recording that the screen follows. */
type Attached = {
  path: string;
  startedAtMs: number;
  pausedBy: 'user' | 'dayLoop' | null;
  /** From an earlier screen, whose hold on the location task nobody else can release. */
  takenOver: boolean;
  limitReached: boolean;
  /** The marker that could not be stored yet. Without it the recording cannot go on by itself after a kill. */
  unsavedMarker: ActiveRecordingMarker | null;
  undos: Undo[];
};

/**
 * The recording's owner on the screen's side. The recording itself lives in the background (see session.ts) and outlives the
 * screen and the app: this takes it over when the screen mounts, and lets it go on alone when the screen unmounts.
 */
export class TourCaptureController {
  readonly view = valueStore<TourCapture>({
    ...IDLE_CAPTURE,
    start: (activity, seeds) => this.start(activity, seeds),
    pause: () => this.pause(),
    resume: () => this.resume(),
    stop: (reason) => this.stop(reason),
    finalize: (path) => this.finalize(path),
    refreshRecoveries: () => this.unfinished.refresh(),
    resumeRecovery: (path) => this.resumeRecovery(path),
    saveRecovery: (path) => this.recover(path, () => this.unfinished.save(path)),
    discardRecovery: (path) => this.recover(path, () => this.unfinished.discard(path)),
    undoAutoEnd: () => this.dayLoop.undoAutoEnd(),
    setAnchorHere: () => this.dayLoop.setAnchorHere(),
    clearAutoFinished: () => this.show({ autoFinished: null }),
  });

  private readonly clock: Clock;
  private readonly track: LiveTrack;
  private readonly hold: LocationHold;
  private readonly dayLoop: DayLoopBridge;
  private readonly unfinished = new UnfinishedRecordings(
    () => this.attached?.path ?? null,
    (change) => this.show(change),
  );

  private attached: Attached | null = null;
  private mounted: symbol | null = null;
  /** A start or a recovery is under way. */
  private busy = false;
  private stopping = false;
  /** The app was opened by the notice's "undo", before the recording could be taken over. */
  private undoAsked = false;

  constructor(private readonly services: CaptureServices = { clock: systemClock, location, appState, battery }) {
    this.clock = services.clock;
    this.track = new LiveTrack(this.clock, () => this.showTrack());
    this.hold = new LocationHold(this.clock, services.appState, (serviceDown) => this.show({ serviceDown }));
    this.dayLoop = new DayLoopBridge(this.clock, {
      pausedBy: () => this.attached?.pausedBy ?? null,
      pause: () => this.pauseBy('dayLoop'),
      resume: () => this.goOn(),
      finish: () => void this.finishAutomatically(),
      show: (view) => this.show(view),
    });
  }

  private show(change: Partial<CaptureState>): void {
    this.view.set({ ...this.view.get(), ...change });
  }

  private showTrack(): void {
    const { fixes, acc } = this.track;
    this.show({ fixes, acc: { ...acc, ele: { ...acc.ele } }, version: this.view.get().version + 1 });
  }

  // The screen comes and goes

  mount(): Undo {
    const mounting = Symbol('mounted');
    this.mounted = mounting;
    this.show({ ready: false });
    const undos = [
      subscribeRecordingWriteState((writeFailed) => this.show({ writeFailed })),
      subscribeDayLoop(() => this.dayLoop.followSwitch()),
      onAutoEndUndo(() => {
        this.undoAsked = !this.view.get().ready;
        this.dayLoop.undoAutoEnd();
      }),
    ];
    void this.lookForRecordings(mounting);
    return () => {
      for (const undo of undos) undo();
      this.mounted = null;
      this.unfinished.dropScan();
      this.letGo();
    };
  }

  private async lookForRecordings(mounting: symbol): Promise<void> {
    const token = beginAccountDataOperation();
    const isWanted = () => this.mounted === mounting && canCommitAccountDataOperation(token);
    if (isWanted()) await this.takeOver(token, isWanted);
    if (isWanted()) await this.unfinished.refresh();
    if (this.mounted !== mounting) return;
    this.dayLoop.resumePendingEnd();
    this.undoAsked = false;
    this.show({ ready: true });
  }

  /** Goes on with a recording that runs in the background. */
  private async takeOver(token: AccountDataToken, isWanted: () => boolean): Promise<void> {
    const path = await this.findRunning();
    if (path === null || this.attached || !isWanted() || !claimUiSession()) return;
    // From the reading of the journal to the registration of the sink nothing may wait: a fix would be lost or come twice.
    const journal = readJournal(path);
    if (!journal || journal.endReason !== undefined) {
      releaseUiSession();
      return;
    }
    const attached = this.attach(path, journal);
    attached.takenOver = true;
    if (journal.paused) attached.pausedBy = journal.autoPaused ? 'dayLoop' : 'user';
    this.dayLoop.takeUp(journal, false);
    if (this.undoAsked) this.dayLoop.undoAutoEnd();

    if (this.secondsSinceStart(attached) > RECORDING_LIMIT_S) {
      this.dayLoop.tick();
      this.stopAtLimit();
      return;
    }
    await this.hold.take();
    if (this.attached !== attached) return;
    if (canCommitAccountDataOperation(token)) this.goLive(attached);
    else this.tearDown();
  }

  /** The journal of the recording that runs now: the pipeline has it open, or an earlier run of the app left its marker. */
  private async findRunning(): Promise<string | null> {
    const marker = await readActiveMarker();
    const runs = marker !== null && (isRecordingActive() || (await isBgLocationRunning()));
    return activeSessionPath() ?? (runs ? marker.path : null);
  }

  /** Leaves the recording to the background. */
  private letGo(): void {
    if (!this.attached) return;
    this.detach();
    releaseUiSession();
    this.show({ recording: false });
  }

  // What a new, a resumed and a taken-over recording have in common

  private attach(path: string, journal: ParsedJournal): Attached {
    const { startedAtMs, activity } = journal.header;
    this.track.begin(trackFixesOf(journal));
    startSession({ startedAtMs, path }, journal);
    const undos = [registerSink((row) => this.addFix(row))];
    this.attached = { path, startedAtMs, pausedBy: null, takenOver: false, limitReached: false, unsavedMarker: null, undos };
    this.show({ activity: asActivity(activity) });
    return this.attached;
  }

  private detach(): void {
    this.dayLoop.detach();
    this.track.dropRefresh();
    for (const undo of this.attached?.undos ?? []) undo();
    this.attached = null;
  }

  private goLive(attached: Attached): void {
    if (this.mounted === null) {
      this.letGo();
      return;
    }
    this.show({ recording: true, paused: this.isPaused(), elapsedS: this.secondsSinceStart(attached), silentS: null });
    this.track.refresh();
    void this.readBattery();
    attached.undos.push(
      this.clock.every(TICK_MS, () => this.tick(attached)),
      this.clock.every(MINUTE_MS, () => {
        void this.readBattery();
        if (attached.unsavedMarker) this.saveMarker(attached, attached.unsavedMarker);
      }),
    );
  }

  /** Ends what never came to run. */
  private tearDown(): void {
    const path = this.attached?.path;
    this.detach();
    this.endRecording();
    this.hold.drop();
    if (path !== undefined) void clearMarkerFor(path);
  }

  private endRecording(): void {
    endSession();
    setRecordingActive(false);
    releaseUiSession();
    this.show({ recording: false, paused: false, silentS: null });
  }

  // While it runs

  private addFix(row: JournalFixRow): void {
    if (!this.attached) return;
    this.track.add(trackFixOf(row, this.attached.startedAtMs));
    if (row.t > RECORDING_LIMIT_S) this.stopAtLimit();
  }

  private tick(attached: Attached): void {
    const seconds = this.secondsSinceStart(attached);
    const { lastFixMs } = this.track;
    const silentS = lastFixMs === null || this.isPaused() ? null : Math.floor((this.clock.now() - lastFixMs) / 1000);
    this.show({ elapsedS: seconds, silentS });
    if (seconds > RECORDING_LIMIT_S) {
      this.stopAtLimit();
      return;
    }
    this.dayLoop.tick();
    this.hold.retryIfDown();
  }

  private secondsSinceStart = ({ startedAtMs }: Attached): number => Math.floor((this.clock.now() - startedAtMs) / 1000);

  private async readBattery(): Promise<void> {
    const lowPower = await this.services.battery.lowPower().catch(() => false);
    const level = await this.services.battery.level().catch(() => null);
    this.show({ lowPower, batteryPct: level === null || level < 0 ? null : roundHalfUp(level * 100) });
  }

  private saveMarker(attached: Attached, marker: ActiveRecordingMarker): void {
    attached.unsavedMarker = null;
    writeActiveMarker(marker).catch(() => {
      attached.unsavedMarker = marker;
    });
  }

  private isPaused = (): boolean => this.attached?.pausedBy != null;

  private async pause(): Promise<void> {
    if (this.view.get().recording && !this.isPaused()) this.pauseBy('user');
  }

  private async resume(): Promise<void> {
    if (!this.view.get().recording || !this.isPaused()) return;
    this.goOn();
    this.dayLoop.userResumed();
  }

  private pauseBy(who: 'user' | 'dayLoop'): void {
    if (!this.attached) return;
    setSessionPaused(true, this.clock.now(), who === 'dayLoop');
    this.attached.pausedBy = who;
    this.show({ paused: true, silentS: null });
  }

  private goOn(): void {
    if (!this.attached) return;
    setSessionPaused(false, this.clock.now());
    this.attached.pausedBy = null;
    this.track.lastFixMs = null;
    this.show({ paused: false, silentS: null });
  }

  // Starting

  private async start(activity: string, seeds: DayLoopSeeds): Promise<boolean> {
    const token = beginAccountDataOperation();
    if (token === null || !this.view.get().ready || this.isBusy()) return false;
    let path = '';
    const isRunning = await this.launch(token, () => {
      const startedAtMs = this.clock.now();
      const startedAt = new Date(startedAtMs).toISOString();
      const header: JournalHeader = { v: 1, kind: 'header', id: `tour-${startedAtMs}`, activity, startedAt, startedAtMs };
      path = openJournal(header);
      const attached = this.attach(path, newJournal(header));
      this.dayLoop.begin(startedAtMs, seeds);
      return attached;
    }).catch(() => false);
    if (isRunning) void this.showLastKnown(token);
    else if (path !== '' && !canCommitAccountDataOperation(token)) finalizeAndDelete(path);
    return isRunning;
  }

  private isBusy = (): boolean => this.attached !== null || this.busy || this.stopping;

  /** Asks for the permission, opens the recording in one step, and has it run. */
  private async launch(token: AccountDataToken, open: () => Attached): Promise<boolean> {
    this.busy = true;
    this.show({ err: '', autoStopped: false });
    try {
      const { granted } = await this.services.location.askPermission();
      if (!canCommitAccountDataOperation(token)) return false;
      if (!granted) {
        this.show({ err: 'location-denied' });
        return false;
      }
      // Nobody else may take over what begins here.
      claimUiSession();
      const attached = open();
      const { path, startedAtMs } = attached;
      this.saveMarker(attached, { id: `tour-${startedAtMs}`, activity: this.view.get().activity, startedAtMs, path });
      await this.hold.take();
      if (this.attached !== attached) return false;
      if (!canCommitAccountDataOperation(token)) {
        this.tearDown();
        return false;
      }
      this.goLive(attached);
      return true;
    } catch (error) {
      this.tearDown();
      this.show({ err: error instanceof Error ? error.message : String(error) });
      throw error;
    } finally {
      this.busy = false;
    }
  }

  /** Gives map and party a position before the first one is recorded. */
  private async showLastKnown(token: AccountDataToken): Promise<void> {
    const startedMs = this.clock.now();
    const isKnown = () => startedMs - (lastFix()?.ts ?? 0) < FRESH_FIX_MS;
    if (isKnown()) return;
    const at = await getLastKnown();
    if (at && isRecordingActive() && canCommitAccountDataOperation(token) && !isKnown()) publishFix(liveFixOf(at));
  }

  // Stopping

  /** Everything that decides happens at once; what may wait comes after it. */
  private async stop(reason: EndReason = 'manual'): Promise<FinishedRecording | null> {
    if (this.stopping) return null;
    this.stopping = true;
    try {
      writeDownLateFixes();
      const { attached } = this;
      const finished = attached && this.finish(attached, reason);
      this.detach();
      this.endRecording();
      this.track.clear();
      this.show({ elapsedS: roundHalfUp(elapsedS(this.track.acc)) });

      if (attached?.takenOver) await forceStopBgLocation();
      this.hold.drop();
      await removeActiveMarker();
      if (attached?.limitReached) void this.unfinished.refresh();
      return finished;
    } finally {
      this.stopping = false;
    }
  }

  private finish({ path, startedAtMs }: Attached, reason: EndReason): FinishedRecording {
    const end = this.dayLoop.close(reason);
    return { fixes: trimFixes(this.track.fixes, end.trimAt), startedAtMs, activity: this.view.get().activity, path, ...end };
  }

  /** Nobody takes this recording: it shows up among the unfinished ones. */
  private stopAtLimit(): void {
    if (!this.attached || this.attached.limitReached || this.stopping) return;
    this.attached.limitReached = true;
    this.show({ autoStopped: true });
    void this.stop('limit_16h');
  }

  private async finishAutomatically(): Promise<void> {
    const finished = await this.stop('auto_vehicle');
    if (finished) this.show({ autoFinished: finished });
  }

  // Unfinished recordings

  private async resumeRecovery(path: string): Promise<void> {
    const token = beginAccountDataOperation();
    if (token === null || this.view.get().recording) return;
    this.expectUnfinished(path);
    const isRunning = await this.launch(token, () => {
      const journal = readJournal(path);
      if (!journal) throw new Error('journal-unreadable');
      const attached = this.attach(path, journal);
      setSessionPaused(false, this.clock.now());
      this.dayLoop.takeUp(journal, true);
      return attached;
    });
    if (isRunning) this.unfinished.remove(path);
  }

  private async recover<Result>(path: string, action: () => Promise<Result>): Promise<Result> {
    this.expectUnfinished(path);
    this.busy = true;
    try {
      return await action();
    } finally {
      this.busy = false;
    }
  }

  private expectUnfinished(path: string): void {
    if (this.isBusy()) throw new Error('recording-busy');
    if (!this.unfinished.has(path)) throw new Error('recovery-item-missing');
  }

  private async finalize(path: string): Promise<boolean> {
    if (path === this.attached?.path || path === activeSessionPath()) return false;
    return deleteJournal(path).then(
      () => true,
      () => false,
    );
  }
}
