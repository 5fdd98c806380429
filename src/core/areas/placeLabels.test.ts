import { expect, test } from 'vitest';
import { osmPlaceLabel } from './placeLabels';

test.each([
  [null, 'parking', 'en', 'Parking'],
  ['  ', 'trailhead', 'ja', '登山口'],
  ['Parking / parking area / Trailhead', 'parking', 'en', 'Parking / Trailhead'],
  ['Large  Parking   Area', 'trailhead', 'zh-Hans', '停车场'],
  ['リフト駅', 'parking', 'en', 'Lift station'],
  ['Lift station', 'parking', 'ja', 'Lift station'],
  ['Makkari  P2 / 駐車場', 'parking', 'en', 'Makkari  P2 / Parking'],
  ['Parking/Trailhead', 'parking', 'en', 'Parking/Trailhead'],
  [' / ', 'parking', 'en', 'Parking'],
] as const)('%j as a %s reads in %s: %s', (name, kind, lang, label) => {
  expect(osmPlaceLabel(name, kind, lang)).toBe(label);
});
