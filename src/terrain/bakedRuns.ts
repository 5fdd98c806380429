import * as v from 'valibot';
import { isRecord } from '@/core/json';
import { ATES_COLOR, type AtesClass } from '@/core/ratings';
import { given } from '@/core/replies';
import type { BakedRun, RoutePoint } from '@/core/route';
import { assetJson } from './terrainAssets';
import { cachedTerrain } from './terrainCache';
import { type TerrainIdentity, terrainDataIdentity } from './terrainIdentity';

/** Of the peak seen last: every look at another tab or view asks for them again, perhaps where there is hardly any signal. */
let last: { peakId: string; generation: TerrainIdentity | null; runs: readonly BakedRun[] } | null = null;

/** The routes that a peak publishes, null when they cannot be had. A route is known by its place in this list. */
export async function loadBakedRuns(peakId: string): Promise<readonly BakedRun[] | null> {
  const terrain = cachedTerrain(peakId);
  const generation = terrain && terrainDataIdentity(terrain);
  // They belong to the terrain that is on show, and stay with it.
  if (last?.peakId === peakId && generation !== null && last.generation === generation) return last.runs;
  const features = await assetJson(peakId, 'features.json');
  if (isRecord(features)) last = { peakId, generation, runs: Array.isArray(features.runs) ? features.runs.map(runAt) : [] };
  return last?.peakId === peakId ? last.runs : null;
}

/** One without a name is called by its place, for people choose by the name. */
function runAt(value: unknown, index: number): BakedRun {
  const run = v.parse(RUN, value);
  return { ...run, name: run.name || `#${index + 1}` };
}

const text = given(v.string());
const figure = given(v.pipe(v.number(), v.finite()));
/** Not used unless there is one for each point. */
const pointFigures = given(v.custom<readonly number[]>(Array.isArray));

const isPoint = (point: unknown): point is RoutePoint => Array.isArray(point) && point.length >= 3 && point.every(Number.isFinite);

const RUN = v.fallback(
  v.object({
    points: v.pipe(
      v.fallback(v.array(v.unknown()), []),
      v.transform((points) => points.filter(isPoint)),
    ),
    name: text,
    length: figure,
    vertical: figure,
    maxSlope: figure,
    medSlope: figure,
    aspect: text,
    band: text,
    ates: given(v.picklist(Object.keys(ATES_COLOR) as AtesClass[])),
    difficulty: text,
    pSlope: pointFigures,
    pAspect: pointFigures,
  }),
  { points: [] },
);
