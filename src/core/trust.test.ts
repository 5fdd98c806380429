import { expect, test } from 'vitest';
import { routeTerrainTrust, trustFactLine, trustNote } from './trust';

const TRUSTED = { ok: true, flags: [], readSlopeDeg: null, worstStep: null, steps: 0 };
/** Points at the given heights, 10 m apart. */
const profile = (...heightsM: number[]) => heightsM.map((y, i) => [0, y, i * 10]);

test('a route is trusted up to the limits of what mountains do', () => {
  expect(routeTerrainTrust(profile(0, 50, 0), 65)).toEqual(TRUSTED);
  expect(
    routeTerrainTrust(
      [
        [0, 0, 0],
        [12, 80, 16],
      ],
      null,
    ),
  ).toEqual(TRUSTED);
  expect(routeTerrainTrust(null, Number.NaN)).toEqual(TRUSTED);
  expect(routeTerrainTrust([[0, 0, 0], null, [0, 90, 1], [0, 400]], undefined)).toEqual(TRUSTED);
});

test('an impossible slope or step is named, the first of the worst steps with it', () => {
  expect(routeTerrainTrust([], 65.1)).toEqual({ ok: false, flags: ['slope'], readSlopeDeg: 65.1, worstStep: null, steps: 0 });
  const points = [...profile(0, 60, -20), [15, 60, 20]];
  expect(routeTerrainTrust(points, 40)).toEqual({
    ok: false,
    flags: ['step'],
    readSlopeDeg: null,
    worstStep: { deleM: 80, distM: 10 },
    steps: 3,
  });
});

test('the note and the fact line say what is withheld, and nothing for a trusted route', () => {
  const broken = routeTerrainTrust(profile(0, 60), 72.25);
  expect(trustNote(broken)?.en).toMatch(/^This route's terrain data has errors\. The elevation data .* \(up to 72\.3°\)\. Affected: /);
  expect(trustNote(broken)?.ja).toContain('異常があります。標高データ');
  expect(trustNote(routeTerrainTrust([], 70))?.['zh-Hans']).toContain('(最大 70°)');
  expect(trustNote(routeTerrainTrust(profile(0, 60), 30))?.en).toContain('impossible values. Affected');
  expect(trustFactLine(broken)).toContain(
    '(an implausible steepest pitch and adjacent route points separated by impossible vertical steps)',
  );
  expect([trustNote(routeTerrainTrust([], 30)), trustFactLine(routeTerrainTrust([], 30))]).toEqual([null, null]);
});
