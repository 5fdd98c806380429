import { expect, it } from 'vitest';
import { CLIMB, REST, RUN, walk } from '@/recording/track/trackFixture';
import { timeSplit } from './timeSplit';

it('divides a tour into climbing, skiing and standing, without its breaks', () => {
  const fixes = walk([
    { seconds: 3600, ...CLIMB },
    { seconds: 900, ...REST },
    { seconds: 600, ...RUN },
  ]);
  const { skinS, skiS, restS } = timeSplit(fixes);
  expect(skinS + skiS + restS).toBe(5100);
  expect(Math.abs(skinS - 3600)).toBeLessThan(120);
  expect(Math.abs(skiS - 600)).toBeLessThan(120);

  const afterLunch = fixes.map((fix, i) => (i < 600 ? fix : { ...fix, t: fix.t + 3_600_000 }));
  const broken = timeSplit(afterLunch);
  expect(broken.skinS + broken.skiS + broken.restS).toBe(5097);
  expect(timeSplit(fixes.slice(0, 2))).toEqual({ skinS: 0, skiS: 0, restS: 0 });
});
