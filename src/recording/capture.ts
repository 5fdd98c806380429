import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { reasonOf } from '@/core/failure';
import { valueStore } from '@/core/store';
import { appState } from '@/platform/appState';
import { battery } from '@/platform/battery';
import type { AppState, Battery, Location } from '@/platform/contract';
import { location } from '@/platform/location';
import type { Undo } from '@/platform/undo';
import { clearMarkerFor, readActiveMarker, removeActiveMarker } from './activeMarker';
import { forceStopBgLocation, getLastKnown, isBgLocationRunning } from './backgroundLocation';
import { type Clock, systemClock } from './clock';
import { onAutoEndUndo } from './dayLoop/dayLoopNotice';
import { dayLoopEnabled } from './dayLoop/dayLoopPrefs';
import type { DayLoopSeeds } from './dayLoopBridge';
import type { FinishedRecording } from './finishedRecording';
import { FollowedRecording } from './followedRecording';
import { deleteJournal, finalizeAndDelete, openJournal, readJournal } from './journal';
import { type JournalHeader, newJournal, type ParsedJournal } from './journalText';
import { isRecordingActive, lastFix, publishFix } from './position/fixBus';
import {
  activeSessionPath,
  claimUiSession,
  endSession,
  liveFixOf,
  releaseUiSession,
  subscribeRecordingWriteState,
  writeDownLateFixes,
} from './session';
import { type CaptureState, IDLE_CAPTURE, type TourCapture } from './tourCapture';
import type { EndReason } from './track/trackTypes';
import { UnfinishedRecordings } from './unfinishedRecordings';

/** A position on the bus that is younger than this needs no stand-in at the start. */
const FRESH_FIX_MS = 60_000;

export type CaptureServices = { clock: Clock; location: Location; appState: AppState; battery: Battery };

/**
 * The recording's owner on the screen's side: starts and stops it, takes it over when the screen mounts, and leaves it running
 * when the screen unmounts. `view` is what the screen shows.
 */
export class TourCaptureController {
  readonly view = valueStore<TourCapture>({
    ...IDLE_CAPTURE,
    start: (activity, seeds) => this.start(activity, seeds),
    pause: async () => this.recording?.pause('user'),
    resume: async () => this.recording?.resume(),
    stop: (reason) => this.stop(reason),
    finalize: (path) => this.finalize(path),
    refreshRecoveries: () => this.unfinished.refresh(),
    resumeRecovery: (path) => this.resumeRecovery(path),
    saveRecovery: (path) => this.recover(path, () => this.unfinished.save(path)),
    discardRecovery: (path) => this.recover(path, () => this.unfinished.discard(path)),
    undoAutoEnd: () => this.recording?.dayLoop.undoAutoEnd(),
    setAnchorHere: () => this.recording?.dayLoop.setAnchorHere() ?? null,
    clearAutoFinished: () => this.show({ autoFinished: null }),
  });

  private readonly unfinished = new UnfinishedRecordings((change) => this.show(change));

  private recording: FollowedRecording | null = null;
  /** It was begun by an earlier screen, whose hold on the location task nobody else can release. */
  private isTakenOver = false;
  private mounted: symbol | null = null;
  /** A start or a recovery is under way. */
  private busy = false;
  private stopping = false;
  /** The app was opened by the notice's "undo", before the recording could be taken over. */
  private undoAsked = false;

  constructor(private readonly services: CaptureServices = { clock: systemClock, location, appState, battery }) {}

  private show(change: Partial<CaptureState>): void {
    this.view.set({ ...this.view.get(), ...change });
  }

  // The screen comes and goes

  mount(): Undo {
    const mounting = Symbol('mounted');
    this.mounted = mounting;
    this.show({ ready: false });
    const undos = [
      subscribeRecordingWriteState((writeFailed) => this.show({ writeFailed })),
      dayLoopEnabled.subscribe(() => this.recording?.dayLoop.followSwitch()),
      onAutoEndUndo(() => {
        this.undoAsked = !this.view.get().ready;
        this.recording?.dayLoop.undoAutoEnd();
      }),
    ];
    void this.lookForRecordings(mounting);
    return () => {
      for (const undo of undos) undo();
      this.mounted = null;
      this.unfinished.dropScan();
      this.leave();
    };
  }

  private async lookForRecordings(mounting: symbol): Promise<void> {
    const token = beginAccountDataOperation();
    const isWanted = () => this.mounted === mounting && canCommitAccountDataOperation(token);
    try {
      if (isWanted()) await this.takeOver(token, isWanted);
      if (isWanted()) await this.unfinished.refresh();
    } catch (error) {
      // Whatever is wrong with an old recording must not keep a new one from starting.
      console.log(`[record] could not take over: ${error}`);
      this.leave();
    }
    if (this.mounted !== mounting) return;
    this.recording?.dayLoop.resumePendingEnd();
    this.undoAsked = false;
    this.show({ ready: true });
  }

  /** Goes on with a recording that runs in the background. */
  private async takeOver(token: AccountDataToken, isWanted: () => boolean): Promise<void> {
    const path = await this.findRunning();
    if (path === null || this.recording || !isWanted() || !claimUiSession()) return;
    const journal = readJournal(path);
    if (!journal || journal.endReason !== undefined) {
      releaseUiSession();
      return;
    }
    const recording = this.follow(path, journal);
    this.isTakenOver = true;
    recording.takeUp(journal);
    if (this.undoAsked) recording.dayLoop.undoAutoEnd();
    if (recording.isOverdue()) {
      recording.dayLoop.tick();
      this.end('limit_16h');
      return;
    }
    await this.run(recording, token);
  }

  /** The journal of the recording that runs now: the pipeline has it open, or an earlier run of the app left its marker. */
  private async findRunning(): Promise<string | null> {
    const marker = await readActiveMarker();
    const runs = marker !== null && (isRecordingActive() || (await isBgLocationRunning()));
    return activeSessionPath() ?? (runs ? marker.path : null);
  }

  private follow(path: string, journal: ParsedJournal): FollowedRecording {
    this.isTakenOver = false;
    this.recording = new FollowedRecording(path, journal, this.services, {
      show: (change) => this.show(change),
      showTrack: ({ fixes, acc }) => this.show({ fixes, acc: { ...acc, ele: { ...acc.ele } }, version: this.view.get().version + 1 }),
      end: (reason) => this.end(reason),
    });
    return this.recording;
  }

  /** Has the location task serve the recording, and shows it; false when it was stopped or left meanwhile. */
  private async run(recording: FollowedRecording, token: AccountDataToken): Promise<boolean> {
    await recording.hold.take();
    if (this.recording !== recording) return false;
    if (!canCommitAccountDataOperation(token)) {
      this.tearDown();
      return false;
    }
    recording.goLive();
    return true;
  }

  /** Leaves the recording to the background. */
  private leave(): void {
    if (!this.recording) return;
    this.recording.leave();
    this.recording = null;
    releaseUiSession();
    this.show({ recording: false });
  }

  // Starting

  private isBusy = (): boolean => this.recording !== null || this.busy || this.stopping;

  private async start(activity: string, seeds: DayLoopSeeds): Promise<boolean> {
    const token = beginAccountDataOperation();
    if (token === null || !this.view.get().ready || this.isBusy()) return false;
    let path = '';
    const runs = await this.launch(token, () => {
      const startedAtMs = this.services.clock.now();
      const startedAt = new Date(startedAtMs).toISOString();
      const header: JournalHeader = { v: 1, kind: 'header', id: `tour-${startedAtMs}`, activity, startedAt, startedAtMs };
      path = openJournal(header);
      this.follow(path, newJournal(header)).begin(seeds);
    }).catch(() => false);
    if (runs) void this.showLastKnown(token);
    else if (path !== '' && !canCommitAccountDataOperation(token)) finalizeAndDelete(path);
    return runs;
  }

  /** Asks for the permission, opens the recording without a wait, and has it run. */
  private async launch(token: AccountDataToken, open: () => void): Promise<boolean> {
    this.busy = true;
    this.show({ err: '', autoStopped: false });
    try {
      const { granted } = await this.services.location.askPermission();
      if (!this.mounted || !canCommitAccountDataOperation(token)) return false;
      if (!granted) {
        this.show({ err: 'location-denied' });
        return false;
      }
      open();
      // Nobody else may take over what begins here.
      claimUiSession();
      const recording = this.recording!;
      recording.mark();
      return await this.run(recording, token);
    } catch (error) {
      this.tearDown();
      this.show({ err: reasonOf(error) });
      throw error;
    } finally {
      this.busy = false;
    }
  }

  /** Gives map and party a position before the first one is recorded. */
  private async showLastKnown(token: AccountDataToken): Promise<void> {
    const startedMs = this.services.clock.now();
    const isKnown = () => startedMs - (lastFix()?.ts ?? 0) < FRESH_FIX_MS;
    if (isKnown()) return;
    const at = await getLastKnown();
    if (at && isRecordingActive() && canCommitAccountDataOperation(token) && !isKnown()) publishFix(liveFixOf(at));
  }

  // Ending

  /** Everything that decides happens at once; what may wait comes after it. */
  private async stop(reason: EndReason = 'manual'): Promise<FinishedRecording | null> {
    if (this.stopping) return null;
    this.stopping = true;
    try {
      const { recording, isTakenOver } = this;
      writeDownLateFixes();
      const finished = recording?.finish(reason) ?? null;
      this.close();
      this.show({ fixes: [], version: this.view.get().version + 1 });

      if (isTakenOver) await forceStopBgLocation();
      recording?.hold.drop();
      await removeActiveMarker();
      return finished;
    } finally {
      this.stopping = false;
    }
  }

  private close(): void {
    endSession();
    this.leave();
    this.show({ paused: false, silentS: null });
  }

  /** Ends what never came to run. */
  private tearDown(): void {
    const { recording } = this;
    this.close();
    if (!recording) return;
    recording.hold.drop();
    void clearMarkerFor(recording.path);
  }

  private async end(reason: 'auto_vehicle' | 'limit_16h'): Promise<void> {
    if (!this.recording || this.stopping) return;
    if (reason === 'auto_vehicle') {
      this.show({ autoFinished: await this.stop(reason) });
    } else {
      // Nobody is there to take the tour: it shows up among the unfinished ones.
      this.show({ autoStopped: true });
      await this.stop(reason);
      await this.unfinished.refresh();
    }
  }

  // Unfinished recordings

  private async resumeRecovery(path: string): Promise<void> {
    const token = beginAccountDataOperation();
    if (token === null || this.view.get().recording) return;
    this.expectUnfinished(path);
    const runs = await this.launch(token, () => {
      const journal = readJournal(path);
      if (!journal) throw new Error('journal-unreadable');
      this.follow(path, journal).continue(journal);
    });
    if (runs) this.unfinished.remove(path);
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

  /** The journal of the running recording refuses to go. */
  private finalize(path: string): Promise<boolean> {
    return deleteJournal(path).then(
      () => true,
      () => false,
    );
  }
}
