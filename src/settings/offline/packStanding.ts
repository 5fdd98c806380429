import type { LocalizedText } from '@/core/text/text';
import type { PackLedger } from '@/terrain/packs/packLedger';
import type { IconName } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { OFFLINE_COPY as COPY } from './copy';
import type { PeakPackState } from './peakPack';

type Standing = { icon: IconName; color: string; label: LocalizedText };

/** A stored pack in a few words. */
export function packStanding({ status }: PackLedger, { update, tiles }: Pick<PeakPackState, 'update' | 'tiles'>): Standing {
  if (status !== 'full') return { icon: 'alert-circle-outline', color: C.warn, label: COPY.partial };
  if (update && update.changed.length > 0) return { icon: 'refresh-circle', color: C.warn, label: COPY.updateAvailable };
  if (update && !update.known) return { icon: 'refresh-circle', color: C.warn, label: COPY.unconfirmed };
  return { icon: 'checkmark-circle', color: C.accent, label: tiles?.complete ? COPY.ready : COPY.readyWithoutMap };
}
