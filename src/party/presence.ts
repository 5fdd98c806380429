import { isPlace, type Place } from '@/core/geo';
import { isRecord } from '@/core/json';
import { finite } from '@/core/numbers';
import type { Staleness } from './sharingRules';

/** Where the party meets. `ts` is when it was set, in epoch ms of the phone that set it. */
export type MeetPoint = Place & { ts: number };

/** What each phone shows of its owner to the party. Place and figures are null while the position is not shared. */
export type BuddyPresence = {
  name: string;
  lat: number | null;
  lon: number | null;
  /** Metres above sea level. */
  ele: number | null;
  /** Metres a second. */
  speed: number | null;
  heading: number | null;
  /** 0 to 1. */
  battery: number | null;
  /** Epoch ms. */
  ts: number;
  /** The newest one travels on with every phone, and so outlives the one who set it. */
  meet?: MeetPoint;
};

/** What a phone shows while its owner's position is nobody's business. */
export const withoutPlace = (name: string): BuddyPresence => ({
  name,
  lat: null,
  lon: null,
  ele: null,
  speed: null,
  heading: null,
  battery: null,
  ts: Date.now(),
});

/** Somebody of the party as this phone shows them. */
export type BuddyMember = {
  key: string;
  presence: BuddyPresence;
  isSelf: boolean;
  color: string;
  /** Always live for somebody who shares no position. */
  staleness: Staleness;
};

export type Party = ReadonlyMap<string, BuddyPresence>;

export const NAME_MAX_LENGTH = 16;
const DAY_MS = 86_400_000;

/** One record a member: the newest that any of their connections shows. Whatever makes no sense is left out. */
export function mergePresence(state: Record<string, readonly unknown[]>, nowMs = Date.now()): Party {
  const party = new Map<string, BuddyPresence>();
  for (const [key, payloads] of Object.entries(state)) {
    for (const payload of payloads) {
      const presence = presenceFrom(payload, nowMs);
      if (presence && presence.ts > (party.get(key)?.ts ?? Number.NEGATIVE_INFINITY)) party.set(key, presence);
    }
  }
  return party;
}

function presenceFrom(payload: unknown, nowMs: number): BuddyPresence | null {
  if (!isRecord(payload)) return null;
  const { name, meet } = payload;
  const ts = finite(payload.ts);
  if (ts === null) return null;
  return {
    name: typeof name === 'string' ? name.slice(0, NAME_MAX_LENGTH) : '',
    ...(isPlace(payload) ? { lat: payload.lat, lon: payload.lon } : { lat: null, lon: null }),
    ele: finite(payload.ele),
    speed: finite(payload.speed),
    heading: finite(payload.heading),
    battery: finite(payload.battery),
    ts,
    ...(isMeetPoint(meet, nowMs) && { meet: { lat: meet.lat, lon: meet.lon, ts: meet.ts } }),
  };
}

/** One from a phone whose clock is far ahead could never be moved again. */
const isMeetPoint = (value: unknown, nowMs: number): value is MeetPoint =>
  isRecord(value) && isPlace(value) && (finite(value.ts) ?? Number.POSITIVE_INFINITY) <= nowMs + DAY_MS;

/** Every phone decides alike, also between two points of the same moment. */
export function isNewerMeet(point: MeetPoint, than: MeetPoint | null): boolean {
  if (!than) return true;
  return (point.ts - than.ts || point.lat - than.lat || point.lon - than.lon) > 0;
}

export function pickMeet(party: Party): MeetPoint | null {
  let newest: MeetPoint | null = null;
  for (const { meet } of party.values()) if (meet && isNewerMeet(meet, newest)) newest = meet;
  return newest;
}

export const BUDDY_PALETTE = ['#4da3ff', '#2ee6d6', '#b98cff', '#ff5d9e', '#ffd24a', '#7f8cff', '#ff8a3d', '#c8d4e2'] as const;

/** Of the meeting point, in lists and on the map. */
export const MEET_COLOUR = '#ffd24a';

/** The same colour for a member on every phone. */
export function colorFor(key: string): string {
  let hash = 0;
  for (let i = 0; i < key.length; i++) hash = (hash * 31 + key.charCodeAt(i)) | 0;
  return BUDDY_PALETTE[Math.abs(hash) % BUDDY_PALETTE.length]!;
}

/** Null for somebody who does not share it. */
export const placeOf = ({ lat, lon }: BuddyPresence): Place | null => (lat === null || lon === null ? null : { lat, lon });
