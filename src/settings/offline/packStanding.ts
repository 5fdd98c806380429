import type { LocalizedText } from '@/core/text/text';
import type { PackUpdate } from '@/terrain/packs/packFiles';
import type { PackLedger } from '@/terrain/packs/packLedger';
import type { IconName } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { OFFLINE_COPY as COPY } from './copy';

type Standing = { icon: IconName; color: string; label: LocalizedText };

/** A stored pack in a word or two. */
export function packStanding({ status }: PackLedger, update: PackUpdate | null): Standing {
  if (status !== 'full') return { icon: 'alert-circle-outline', color: C.warn, label: COPY.partial };
  if (update && update.changed.length > 0) return { icon: 'refresh-circle', color: C.warn, label: COPY.updateAvailable };
  if (update && !update.known) return { icon: 'refresh-circle', color: C.warn, label: COPY.unconfirmed };
  return { icon: 'checkmark-circle', color: C.accent, label: COPY.ready };
}
