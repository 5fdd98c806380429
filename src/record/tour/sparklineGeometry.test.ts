import { expect, it } from 'vitest';
import { CLIMB, walk } from '@/recording/track/trackFixture';
import { elevationSeries, sparklineGeometry } from './sparklineGeometry';

const xs = (line: string) => [...line.matchAll(/[ML](\S+)/g)].map(([, x]) => Number(x));
const ys = (line: string) => [...line.matchAll(/[ML]\S+ (\S+)/g)].map(([, y]) => Number(y));

it('leaves a blank stretch for a gap and drops what stands alone', () => {
  expect(sparklineGeometry([100, null, 120, 130], 90, 44)).toEqual([
    { line: 'M60.0 41.0 L90.0 3.0', area: 'M60.0 41.0 L90.0 3.0 L90.0 44 L60.0 44 Z' },
  ]);
  expect(sparklineGeometry([100, null, Number.NaN], 90, 44)).toEqual([]);
  expect(sparklineGeometry([1, 2], 0, 44)).toEqual([]);
});

it('draws all stretches on one scale, a flat one at the lower margin', () => {
  const [low, high] = sparklineGeometry([0, 10, null, 90, 100], 100, 44);
  expect(ys(low!.line)).toEqual([41, 37.2]);
  expect(ys(high!.line)).toEqual([6.8, 3]);
  expect(ys(sparklineGeometry([5, 5.5, 5], 100, 44)[0]!.line)).toEqual([41, 22, 41]);
});

it('keeps summits and cols of a long series', () => {
  const series = Array.from({ length: 20_000 }, (_, i) => i % 100);
  series[4000] = 999;
  series[12_300] = -500;
  const [path] = sparklineGeometry(series, 300, 44);
  expect(xs(path!.line)).toHaveLength(80);
  expect([Math.min(...ys(path!.line)), Math.max(...ys(path!.line))]).toEqual([3, 41]);
});

it('takes the elevations of a track, with a gap where the recording broke off', () => {
  const fixes = walk([{ seconds: 9, ...CLIMB }]);
  delete fixes[1]!.ele;
  fixes[2]!.segmentStart = true;
  expect(elevationSeries(fixes)).toEqual([500, null, null, expect.closeTo(500.6), expect.closeTo(500.9)]);
});
