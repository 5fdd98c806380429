import { links } from '@/platform/links';

/** Opens a page in the browser. Where there is none, everything stays as it was. */
export const openPage = (url: string): void => void links.openWeb(url).catch(() => {});
