import { inUserLanguage, userLang } from '@/backend/locale';
import type { LocalizedText } from '@/core/text/text';
import { exportTourGpx } from '@/plan/exports/tourExports';
import { dialogs } from '@/platform/dialogs';
import { readTrack, removeTrack } from '@/recording/logbook';
import type { Track } from '@/recording/trackTypes';
import { actLabel } from './activities';
import { RECORD_COPY } from './copy';

// What can be done with a saved tour wherever it is shown. Failures are told to the user here.

/** The tour with its fixes; null when it cannot be read. */
export async function openTour(id: string): Promise<Track | null> {
  const tour = await readTrack(id);
  if (!tour) tell(RECORD_COPY.recUnreadable);
  return tour;
}

export async function exportGpx({ fixes, startedAt, areaName, activity }: Track): Promise<void> {
  const name = areaName || actLabel(activity, userLang()) || null;
  if (!(await exportTourGpx(fixes, startedAt, name))) tell(RECORD_COPY.gpxFail);
}

/** Asks first. */
export async function deleteTour(id: string): Promise<void> {
  const answer = await dialogs.ask({
    title: inUserLanguage(RECORD_COPY.delConfirm),
    buttons: [
      { id: 'close', label: inUserLanguage(RECORD_COPY.close), style: 'cancel' },
      { id: 'delete', label: inUserLanguage(RECORD_COPY.del), style: 'destructive' },
    ],
  });
  if (answer === 'delete' && !(await removeTrack(id))) tell(RECORD_COPY.actionFailed);
}

const tell = (title: LocalizedText): void => void dialogs.tell(inUserLanguage(title));
