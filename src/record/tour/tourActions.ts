import { useState } from 'react';
import type { LocalizedText } from '@/core/text/text';
import { inUserLanguage, userLang } from '@/core/text/userLanguage';
import { WORDS } from '@/core/text/words';
import { exportTourGpx } from '@/plan/exports/tourExports';
import { dialogs } from '@/platform/dialogs';
import { readTrack, removeTrack } from '@/recording/logbook/logbook';
import type { Track } from '@/recording/track/trackTypes';
import { isSure } from '@/ui/isSure';
import { actLabel } from './activities';
import { TOUR_COPY } from './copy';

// What can be done with a saved tour wherever it is shown. Failures are told to the user here.

/** Reads the tour with its fixes for `use`. After a long day that takes a moment. */
export function useWholeTour(id: string): { loading: boolean; withWholeTour(use: (tour: Track) => unknown): Promise<void> } {
  const [loading, setLoading] = useState(false);
  return {
    loading,
    async withWholeTour(use) {
      setLoading(true);
      const tour = await readTrack(id);
      if (tour) await use(tour);
      else tell(TOUR_COPY.unreadable);
      setLoading(false);
    },
  };
}

export async function exportGpx({ fixes, startedAt, areaName, activity }: Track): Promise<void> {
  const name = areaName || actLabel(activity, userLang()) || null;
  if (!(await exportTourGpx(fixes, startedAt, name))) tell(TOUR_COPY.exportFailed);
}

type DeletionTexts = Record<'title' | 'cancel' | 'confirm' | 'failed', LocalizedText> & { message?: LocalizedText };

const DELETION: DeletionTexts = {
  title: TOUR_COPY.deleteTitle,
  cancel: WORDS.close,
  confirm: WORDS.del,
  failed: TOUR_COPY.deleteFailed,
};

/** Asks first. */
export async function deleteTour(id: string, onDeleted: () => void, texts = DELETION): Promise<void> {
  const wanted = await isSure({
    title: inUserLanguage(texts.title),
    message: texts.message && inUserLanguage(texts.message),
    confirm: inUserLanguage(texts.confirm),
    cancel: inUserLanguage(texts.cancel),
  });
  if (!wanted) return;
  if (await removeTrack(id)) onDeleted();
  else tell(texts.failed);
}

const tell = (title: LocalizedText): void => void dialogs.tell(inUserLanguage(title));
