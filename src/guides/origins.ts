import { CANONICAL_WEB_ORIGIN } from '@/backend/settings';

const DEV_ORIGIN = /^(http:\/\/(?:10\.0\.2\.2|127\.0\.0\.1|localhost):([1-9]\d{0,4}))\/?$/;

/** A guide service on the developer's machine, as a phone or its emulator reaches it; empty in every build that goes out. */
export function bookingDevOrigin(setting: string | undefined, isDevBuild: boolean): string {
  const [, origin = '', port = ''] = (isDevBuild && DEV_ORIGIN.exec(setting?.trim() ?? '')) || [];
  return Number(port) <= 65_535 ? origin : '';
}

export const BOOKING_DEV_ORIGIN = bookingDevOrigin(process.env.EXPO_PUBLIC_GUIDES_DEV_ORIGIN, __DEV__);

/** Where everything about guides is asked for. */
export const APP_WEB_ORIGIN = BOOKING_DEV_ORIGIN || CANONICAL_WEB_ORIGIN;

/** Whose links to events and requests open in the app. */
export const BOOKING_LINK_ORIGINS: readonly string[] = [CANONICAL_WEB_ORIGIN, ...(BOOKING_DEV_ORIGIN ? [BOOKING_DEV_ORIGIN] : [])];

/** Whether places at events can be asked for in the app. Without it every event leads to its page on the web. */
export const ACTIVITY_BOOKING_READY: boolean = true;
