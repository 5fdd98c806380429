import { heightBetween } from '../../land/grid';
import { KM_PER_DEG } from '../../land/plane';
import type { Track } from './gpx';

const POSTS = 289;
/** Land on every side of the track, as a share of its extent and at least. */
const MARGIN = 1.1;
const MIN_MARGIN_KM = 2;

/** A square of land around a track, in kilometres east (x), up (y) and south (z) of its middle. */
export type Ground = {
  posts: number;
  halfKm: number;
  /** Kilometres; rows run south from the north-west corner. */
  heights: Float32Array;
  place(lat: number, lon: number): { x: number; z: number };
  heightAt(x: number, z: number): number;
};

export async function loadGround({ segments }: Track): Promise<Ground> {
  const points = segments.flat();
  const lat = middleAndHalf(points.map((point) => point.lat));
  const lon = middleAndHalf(points.map((point) => point.lon));
  const kmPerDegEast = KM_PER_DEG * Math.cos((lat.middle * Math.PI) / 180);
  const extentKm = Math.max(lat.half * KM_PER_DEG, lon.half * kmPerDegEast);
  const halfKm = extentKm + Math.max(MIN_MARGIN_KM, extentKm * MARGIN);

  const query = new URLSearchParams({
    west: String(lon.middle - halfKm / kmPerDegEast),
    east: String(lon.middle + halfKm / kmPerDegEast),
    south: String(lat.middle - halfKm / KM_PER_DEG),
    north: String(lat.middle + halfKm / KM_PER_DEG),
    posts: String(POSTS),
  });
  const reply = await fetch(`ground?${query}`);
  if (!reply.ok) throw new Error('no terrain');
  const heights = new Float32Array(await reply.arrayBuffer()).map((metres) => metres / 1000);

  const along = (km: number) => ((km + halfKm) / (2 * halfKm)) * (POSTS - 1);

  return {
    posts: POSTS,
    halfKm,
    heights,
    place: (latitude, longitude) => ({ x: (longitude - lon.middle) * kmPerDegEast, z: (lat.middle - latitude) * KM_PER_DEG }),
    heightAt: (x, z) => heightBetween(heights, POSTS, along(x), along(z)),
  };
}

function middleAndHalf(values: readonly number[]): { middle: number; half: number } {
  const lowest = values.reduce((a, b) => Math.min(a, b));
  const highest = values.reduce((a, b) => Math.max(a, b));
  return { middle: (lowest + highest) / 2, half: (highest - lowest) / 2 };
}
