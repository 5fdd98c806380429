import { randomBytes } from 'node:crypto';
import type { WatchPoint } from '@/party/watch/watchService';
import { nowMs } from '../clock';

/** A link to follow somebody by, as the service keeps it. */
type Link = {
  token: string;
  points: WatchPoint[];
  /** Per cent, at the last upload. */
  battery: number | null;
  active: boolean;
  heardAtMs: number;
};

const KEPT_MS = 48 * 3_600_000;
let links: Link[] = [];

export function forgetLinks(): void {
  links = [];
}

export function createLink(): { token: string } {
  const token = randomBytes(24).toString('base64url');
  links.push({ token, points: [], battery: null, active: false, heardAtMs: nowMs() });
  return { token };
}

export function publish(token: unknown, points: WatchPoint[], battery: number | null, active: boolean): boolean {
  const link = links.find((other) => other.token === token);
  if (!link) return false;
  Object.assign(link, { points: [...link.points, ...points], battery, active, heardAtMs: nowMs() });
  return true;
}

export function revoke(token: unknown): boolean {
  const before = links.length;
  links = links.filter((link) => link.token !== token);
  return links.length < before;
}

/** What the guardian may see; null when the link has ended. */
export function newsOf(token: unknown) {
  const sinceMs = nowMs() - KEPT_MS;
  const link = links.find((other) => other.token === token && other.heardAtMs > sinceMs);
  if (!link) return null;
  const { points, battery, active } = link;
  return { nowMs: nowMs(), battery, active, points: points.filter(({ ts }) => Date.parse(ts) > sinceMs) };
}

export type News = NonNullable<ReturnType<typeof newsOf>>;
