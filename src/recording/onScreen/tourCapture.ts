import type { Place } from '@/core/geo';
import { type DayLoopSeeds, type DayLoopView, NO_DAY_LOOP } from '../dayLoop/dayLoopBridge';
import type { FinishedRecording } from '../finishedRecording';
import { newTourAcc, type TourAcc } from '../track/tourAcc';
import type { Activity, EndReason, TrackFix } from '../track/trackTypes';
import type { RecoveryItem } from '../unfinished/recovery';

/** The running recording as the record screen sees it. */
export type CaptureState = DayLoopView & {
  recording: boolean;
  /** By the user or by the day loop. */
  paused: boolean;
  activity: Activity;
  /** The live list: it grows in place, and is to be read again when `version` has changed. */
  fixes: readonly TrackFix[];
  version: number;
  acc: TourAcc;
  elapsedS: number;
  /** Empty, "location-denied", or what made the last start fail. */
  err: string;
  /** The phone has no room for the newest fixes. They wait in memory, and the next ones try again. */
  writeFailed: boolean;
  lowPower: boolean;
  batteryPct: number | null;
  recoveries: readonly RecoveryItem[];
  recoveryScanFailed: boolean;
  /** Whether it is known if a recording runs; nothing can be started before. */
  ready: boolean;
  /** The time limit stopped the last recording. */
  autoStopped: boolean;
  /** Seconds since the newest fix; null while the first one is awaited, and during a pause. */
  silentS: number | null;
  /** The location service did not start; it is tried again. */
  serviceDown: boolean;
  /** Without them the phone gives no position. */
  lacksPlayServices: boolean;
  /** A recording that the day loop ended for good, until it is taken over with `clearAutoFinished`. */
  autoFinished: FinishedRecording | null;
};

type CaptureActions = {
  /** True when the recording runs; `err` says why it does not. */
  start(activity: string, seeds: DayLoopSeeds): Promise<boolean>;
  pause(): Promise<void>;
  resume(): Promise<void>;
  /** Null when nothing was recorded, or a stop is under way already. */
  stop(reason?: EndReason): Promise<FinishedRecording | null>;
  /** Deletes the journal of a tour that is in the logbook; false when it had to stay. */
  finalize(path: string): Promise<boolean>;

  refreshRecoveries(): Promise<void>;
  /** These three reject with "recording-busy", "recovery-item-missing", "journal-unreadable" or what went wrong. */
  resumeRecovery(path: string): Promise<void>;
  saveRecovery(path: string): Promise<FinishedRecording>;
  discardRecovery(path: string): Promise<void>;

  undoAutoEnd(): void;
  /** Moves the start point to the newest position and answers it. */
  setAnchorHere(): Place | null;
  clearAutoFinished(): void;
};

export type TourCapture = CaptureState & CaptureActions;

export const IDLE_CAPTURE: CaptureState = {
  ...NO_DAY_LOOP,
  recording: false,
  paused: false,
  activity: 'ski-tour',
  fixes: [],
  version: 0,
  acc: newTourAcc(),
  elapsedS: 0,
  err: '',
  writeFailed: false,
  lowPower: false,
  batteryPct: null,
  recoveries: [],
  recoveryScanFailed: false,
  ready: false,
  autoStopped: false,
  silentS: null,
  serviceDown: false,
  lacksPlayServices: false,
  autoFinished: null,
};
