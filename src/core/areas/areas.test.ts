import { afterEach, describe, expect, it } from 'vitest';
import { AREAS, allAreas, areaById, makeGlobalArea, setExtraAreas, sourceByKind } from './areas';

afterEach(() => setExtraAreas([]));

function countBy(values: string[]): Record<string, number> {
  const counts: Record<string, number> = {};
  for (const value of values) counts[value] = (counts[value] ?? 0) + 1;
  return counts;
}

describe('the curated peaks', () => {
  const sources = AREAS.flatMap((area) => area.sources ?? []);

  it('link to their sources in full', () => {
    expect(AREAS).toHaveLength(14);
    expect(new Set(AREAS.map((area) => area.id)).size).toBe(14);
    expect(countBy(sources.map((source) => source.kind))).toEqual({
      link: 15,
      weather: 14,
      road: 13,
      bulletin: 12,
      webcam: 10,
      transport: 8,
      volcano: 6,
    });
    expect(countBy(sources.map((source) => source.license))).toEqual({ 'link-out': 44, 'gov-open': 21, 'proprietary-linkonly': 13 });
    expect(countBy(sources.map((source) => source.clock))).toEqual({ reference: 60, transcript: 12, alert: 6 });
    expect(new Set(sources.map((source) => source.label)).size).toBe(45);
    for (const source of sources) expect(new URL(source.url).protocol).toBe('https:');
  });

  it('have bulletin coverage but for two', () => {
    const uncovered = AREAS.filter((area) => !sourceByKind(area.sources, 'bulletin')).map((area) => area.id);
    expect(uncovered).toEqual(['muineyama', 'rishiri']);
    expect(sourceByKind(areaById('rishiri')?.sources, 'link')?.label).toContain('Rishiri rules');
  });
});

it('finds curated and added peaks, without touching lists handed out before', () => {
  const added = makeGlobalArea('  裏 山 ', 142.8, 43.5);
  const before = allAreas();
  setExtraAreas([added]);
  expect(before).toEqual(AREAS);
  expect(allAreas()).toEqual([...AREAS, added]);
  expect(areaById(added.id)).toBe(added);
  expect(areaById('Yotei')).toBeUndefined();
  expect(sourceByKind(added.sources, 'bulletin')).toBeNull();
});

it('builds a peak from coordinates', () => {
  expect(makeGlobalArea('\u3000 ', 142.8, 43.5)).toEqual({
    id: 'global-43.5000_142.8000',
    name: '43.500, 142.800',
    region: 'ユーザー追加 / Added peak',
    summitM: 0,
    center: [142.8, 43.5],
    source: 'global',
  });
  expect(makeGlobalArea('裏山', 142.80004, 43.49996)).toMatchObject({ id: 'global-43.5000_142.8000', name: '裏山' });
});
