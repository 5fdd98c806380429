import { isRecord } from '@/core/json';
import type { BakedRun } from '@/core/route';
import { assetJson } from './terrainAssets';

/** Of the peak seen last: every look at another tab asks for them again, perhaps where there is no signal any more. */
let last: { peakId: string; runs: readonly BakedRun[] } | null = null;

/** The routes that a peak publishes, null when they cannot be had. A route is known by its place in this list. */
export async function loadBakedRuns(peakId: string): Promise<readonly BakedRun[] | null> {
  const features = await assetJson(peakId, 'features.json');
  if (isRecord(features)) last = { peakId, runs: Array.isArray(features.runs) ? features.runs.map(soundRun) : [] };
  return last?.peakId === peakId ? last.runs : null;
}

/** What is no point cannot be drawn. Slopes and aspects that no longer match the points are not used either. */
function soundRun(run: Partial<BakedRun> | null): BakedRun {
  const points = Array.isArray(run?.points) ? run.points.filter(isPoint) : [];
  return { ...run, points };
}

const isPoint = (point: unknown): boolean => Array.isArray(point) && point.length >= 3 && point.every(Number.isFinite);
