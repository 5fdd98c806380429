import type { AreaSourceKind } from '@/core/areas/areas';
import type { IconName } from '@/ui/Icon';

const ICONS: Readonly<Record<AreaSourceKind, IconName>> = {
  webcam: 'videocam-outline',
  weather: 'partly-sunny-outline',
  bulletin: 'document-text-outline',
  volcano: 'flame-outline',
  transport: 'arrow-up-circle-outline',
  road: 'car-outline',
  link: 'link-outline',
};

/** Saved plans may name a kind of source that this version does not know. */
export const sourceIcon = (kind: AreaSourceKind): IconName => ICONS[kind] ?? ICONS.link;
