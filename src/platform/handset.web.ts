import type { Delivery, Heading, Notice, NoticeAction, NoticeResponse, Permission, PhoneLocation, Share, TaskOptions } from './contract';
import { listeners } from './listeners';

// What the simulated phone is made of: the browser versions of the facilities read it, `phone` changes it.

export type PermissionName = 'location' | 'notifications';
/**
 * "unasked" turns into "granted" as soon as the app asks. "denied" may be asked for again, "blocked" may not. "approximate" is
 * a location granted only roughly.
 */
export type PermissionState = 'unasked' | 'granted' | 'approximate' | 'denied' | 'blocked';
export type ShownNotice = Notice & { id: string; actions: NoticeAction[] };
export type GoogleAccount = { email: string; name: string };
export type Launch = {
  /** The link or the notice that starts the app, when it is not a tap on its icon. */
  url?: string;
  response?: NoticeResponse;
  /** The system starts the app only to hand a background task its locations. */
  withoutScreen?: boolean;
};

/** Outlives the app: a reload of the page kills the app, not the phone. */
type Memory = {
  permissions: Record<PermissionName, PermissionState>;
  position: PhoneLocation | null;
  battery: { level: number | null; lowPower: boolean };
  reduceMotion: boolean;
  screenReader: boolean;
  clipboard: string | null;
  categories: Record<string, NoticeAction[]>;
  notices: ShownNotice[];
  runningTasks: Record<string, TaskOptions>;
  /** Null: the user turns the sign-in away. */
  googleAccount: GoogleAccount | null;
  nextLaunch: Launch;
};

const NEW_PHONE: Memory = {
  permissions: { location: 'unasked', notifications: 'unasked' },
  position: null,
  battery: { level: 0.8, lowPower: false },
  reduceMotion: matchMedia('(prefers-reduced-motion: reduce)').matches,
  screenReader: false,
  clipboard: null,
  categories: {},
  notices: [],
  runningTasks: {},
  // Under this machine's other name the same browser holds a second phone, of somebody else.
  googleAccount:
    location.hostname === 'localhost' ? { email: 'ken@example.com', name: 'Ken Mori' } : { email: 'yuki@example.com', name: 'Yuki Sato' },
  nextLaunch: {},
};

const STORAGE_KEY = 'simulated phone';

export const handset: Memory = { ...NEW_PHONE, ...JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '{}') };
addEventListener('pagehide', () => sessionStorage.setItem(STORAGE_KEY, JSON.stringify(handset)));

/** How the running app was started. */
export const launch = handset.nextLaunch;
handset.nextLaunch = {};

/** What ends with the app. */
export const app = {
  inForeground: !launch.withoutScreen,
  taskBodies: new Map<string, (delivery: Delivery) => Promise<void> | void>(),
  screenHolders: new Set<string>(),
  /** Addresses handed to the system: web pages, "tel:" numbers, "settings:". */
  opened: [] as string[],
  lastShare: null as ({ path: string } & Parameters<Share['file']>[1]) | { text: string } | null,
};

export const events = {
  position: listeners<PhoneLocation>(),
  heading: listeners<Heading>(),
  foreground: listeners<boolean>(),
  reduceMotion: listeners<boolean>(),
  screenReader: listeners<boolean>(),
  lowPower: listeners<boolean>(),
  url: listeners<string>(),
  response: listeners<NoticeResponse>(),
};

export function permissionOf(name: PermissionName): Permission {
  const state = handset.permissions[name];
  return { granted: state === 'granted' || state === 'approximate', canAskAgain: state !== 'blocked' };
}

export function askFor(name: PermissionName): Permission {
  if (handset.permissions[name] === 'unasked') handset.permissions[name] = 'granted';
  return permissionOf(name);
}
