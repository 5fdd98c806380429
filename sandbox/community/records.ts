import { haversineM } from '@/core/geo';

/** The owner is an account here; null for what comes with the sandbox. */
export type Owned = { id: string; owner: string | null };
export type Memo = Owned & {
  areaId: string;
  category: string;
  body: string;
  lat: number;
  lon: number;
  observedAt: number;
  photoId: string | null;
  publicName: string;
};
export type Photo = Owned & { jpeg: Uint8Array };
export type Point = { lat: number; lon: number; t: number; ele?: number };
export type SharedTour = Owned & {
  title: string;
  description: string;
  publicName: string;
  areaId: string | null;
  startedAt: number;
  endedAt: number;
  distanceM: number;
  points: Point[];
};

export function lengthM(points: readonly Point[]): number {
  return points.slice(1).reduce((sum, point, i) => sum + haversineM(points[i]!.lat, points[i]!.lon, point.lat, point.lon), 0);
}
