import { isRecord } from '@/core/json';
import type { BakedRun } from '@/core/route';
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
  if (isRecord(features)) last = { peakId, generation, runs: Array.isArray(features.runs) ? features.runs.map(soundRun) : [] };
  return last?.peakId === peakId ? last.runs : null;
}

/** What is no point cannot be drawn. Slopes and aspects that no longer match the points are not used either. */
function soundRun(run: Partial<BakedRun> | null): BakedRun {
  const points = Array.isArray(run?.points) ? run.points.filter(isPoint) : [];
  return { ...run, points };
}

const isPoint = (point: unknown): boolean => Array.isArray(point) && point.length >= 3 && point.every(Number.isFinite);
