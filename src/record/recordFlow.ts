import { type ValueStore, valueStore } from '@/core/store';
import type { LocalizedText } from '@/core/text/text';
import { inUserLanguage } from '@/core/text/userLanguage';
import { savedParking } from '@/plan/savedPlans';
import type { Dialogs, Haptics } from '@/platform/contract';
import { keyValue } from '@/platform/keyValue';
import type { Undo } from '@/platform/undo';
import type { FinishedRecording } from '@/recording/finishedRecording';
import { isWritten } from '@/recording/journal/journal';
import { readLogbook, saveTrack } from '@/recording/logbook/logbook';
import type { TourCapture } from '@/recording/onScreen/tourCapture';
import type { Track } from '@/recording/track/trackTypes';
import { myStart } from '@/terrain/reach/myStarts';
import { LOCATION_NOTICE, RECORD_COPY } from './copy';
import { tourOf } from './newTour';
import { beatenPRs, computePRs, type PersonalRecord } from './tour/personalRecords';

const NOTICE_KEY = 'kv.rec.disclosure';

export type RecordAction = 'start' | 'pause' | 'resume' | 'finish' | 'keep' | 'recover' | 'save' | 'discard' | 'look';

export type RecordFlowState = {
  /** While one action runs, no other one may. */
  running: RecordAction | null;
  startFailed: boolean;
  /** A tour that the day loop ended has been saved since the last start. */
  closedSaved: boolean;
  /** The user has put the unfinished recordings aside. */
  setAside: boolean;
  /** The route hand-off that the last recording started with. */
  usedHandOff: number | null;
};

/** Cold fingers press twice, and after "Pause" stands "Resume" in the same place. */
const DOUBLE_PRESS_MS = 700;

type RecordFlowServices = {
  tour: Pick<ValueStore<TourCapture>, 'get' | 'subscribe'>;
  dialogs: Dialogs;
  haptics: Haptics;
  /** A tour that the user finished is in the logbook. `beaten` are the bests before it that it beat. */
  onFinished(tour: Track, beaten: PersonalRecord[]): void;
  /** The logbook has changed. */
  onStored(): void;
};

/** What the user can do with a recording, from the first tap to the saved tour. One thing at a time. */
export class RecordFlow {
  readonly view = valueStore<RecordFlowState>({
    running: null,
    startFailed: false,
    closedSaved: false,
    setAside: false,
    usedHandOff: null,
  });
  private readonly show = this.view.change;

  /** On a clock that nobody sets. */
  private toggledAt = Number.NEGATIVE_INFINITY;

  constructor(private readonly services: RecordFlowServices) {}

  private get capture(): TourCapture {
    return this.services.tour.get();
  }

  /** Takes care of what the recording does by itself, also while nobody sees the screen. */
  follow(): Undo {
    return this.services.tour.subscribe(() => {
      const { autoFinished, recoveries } = this.capture;
      if (autoFinished) void this.keep(autoFinished);
      if (recoveries.length === 0 && this.view.get().setAside) this.setAside(false);
    });
  }

  start(activity: string, areaId: string, handOff: number | null): Promise<void> {
    return this.run('start', async () => {
      if (!(await this.acceptsLocationUse())) return;
      this.show({ startFailed: false, closedSaved: false });
      const started = await this.capture.start(activity, { myStart: myStart(areaId), parking: savedParking(areaId) });
      this.show(started ? { usedHandOff: handOff } : { startFailed: true });
    });
  }

  pause = (): Promise<void> => this.toggle('pause');
  resume = (): Promise<void> => this.toggle('resume');

  private async toggle(action: 'pause' | 'resume'): Promise<void> {
    const now = performance.now();
    if (now - this.toggledAt < DOUBLE_PRESS_MS) return;
    this.toggledAt = now;
    await this.run(action, () => this.capture[action]());
  }

  finish(): Promise<void> {
    return this.run('finish', async () => {
      try {
        const finished = await this.capture.stop();
        if (finished) await this.save(finished);
      } finally {
        this.show({ setAside: false });
        await this.capture.refreshRecoveries();
      }
    });
  }

  /**
   * Saves a tour that the day loop has ended, without a word. If that fails, or the user is busy with something else, its
   * journal shows up among the unfinished recordings.
   */
  private async keep(finished: FinishedRecording): Promise<void> {
    const { capture } = this;
    capture.clearAutoFinished();
    await this.run(
      'keep',
      async () => {
        if (!(await this.store(finished))) return;
        await capture.finalize(finished.path);
        this.show({ closedSaved: true });
      },
      null,
    );
    await capture.refreshRecoveries();
  }

  // Unfinished recordings

  resumeRecovery = (path: string): Promise<void> => this.run('recover', () => this.capture.resumeRecovery(path));

  saveRecovery(path: string): Promise<void> {
    const { capture } = this;
    return this.run('save', async () => {
      try {
        await this.save(await capture.saveRecovery(path));
      } finally {
        await capture.refreshRecoveries();
      }
    });
  }

  /** Asks first, naming the recording by its label. */
  discardRecovery(path: string, label: string): Promise<void> {
    return this.run(
      'discard',
      async () => {
        const answer = await this.services.dialogs.ask({
          title: inUserLanguage(RECORD_COPY.discardConfirm),
          message: label,
          buttons: [
            { id: 'close', label: inUserLanguage(RECORD_COPY.close), style: 'cancel' },
            { id: 'discard', label: inUserLanguage(RECORD_COPY.recDiscard), style: 'destructive' },
          ],
        });
        if (answer === 'discard') await this.capture.discardRecovery(path);
      },
      RECORD_COPY.discardFailed,
    );
  }

  lookForRecoveries = (): Promise<void> => this.run('look', () => this.capture.refreshRecoveries());

  setAside = (setAside: boolean): void => this.show({ setAside });

  // How it works

  private tell(title: LocalizedText, message?: LocalizedText): void {
    void this.services.dialogs.tell(inUserLanguage(title), message && inUserLanguage(message));
  }

  /** Does nothing while another action runs. A null `failure` keeps quiet about errors. */
  private async run(
    action: RecordAction,
    work: () => Promise<void>,
    failure: LocalizedText | null = RECORD_COPY.actionFailed,
  ): Promise<void> {
    if (this.view.get().running) return;
    this.show({ running: action });
    try {
      await work();
    } catch {
      if (failure) this.tell(failure);
    } finally {
      this.show({ running: null });
    }
  }

  /** Asked once. A store that cannot be read or written must not keep anyone from recording. */
  private async acceptsLocationUse(): Promise<boolean> {
    const accepted = await keyValue.get(NOTICE_KEY).catch(() => 'unknown');
    if (accepted) return true;
    const answer = await this.services.dialogs.ask({
      title: inUserLanguage(LOCATION_NOTICE.title),
      message: inUserLanguage(LOCATION_NOTICE.message),
      buttons: [
        { id: 'cancel', label: inUserLanguage(LOCATION_NOTICE.cancel), style: 'cancel' },
        { id: 'ok', label: 'OK' },
      ],
    });
    if (answer === 'cancel') return false;
    await keyValue.set(NOTICE_KEY, '1').catch(() => {});
    return true;
  }

  /** Until the tour is in the logbook, its journal stays. */
  private async save(finished: FinishedRecording): Promise<void> {
    if (finished.fixes.length === 0) return this.tell(RECORD_COPY.noPointsTitle, RECORD_COPY.noPointsBody);
    const before = await readLogbook();
    const tour = await this.store(finished).catch(() => null);
    if (!tour) return this.tell(RECORD_COPY.saveFailed, isWritten(finished.path) ? RECORD_COPY.saveHelp : RECORD_COPY.notStored);
    if (!(await this.capture.finalize(finished.path))) this.tell(RECORD_COPY.copyKept);
    this.services.haptics.success();
    this.services.onFinished(tour, beatenPRs(computePRs(before?.tours ?? []), tour.stats));
  }

  /** Null when there is nothing to store. */
  private async store(finished: FinishedRecording): Promise<Track | null> {
    const tour = tourOf(finished);
    if (!tour) return null;
    if (!(await saveTrack(tour))) throw new Error('the logbook did not take the tour');
    this.services.onStored();
    return tour;
  }
}
