import { expect, test } from 'vitest';
import { chooseTerrainColour, dockSlot, terrainChips, terrainPaint } from './terrainPaint';

const shown = {
  colour: 'slope',
  base: 'summer',
  in3d: true,
  ready: true,
  returnActive: false,
  powderActive: false,
  atesCurated: true,
} as const;

test('what the ground shows of all that is chosen', () => {
  for (const [changes, reading, mode] of [
    [{}, 'slope', 'photo'],
    [{ base: 'plain' }, 'slope', 'plain'],
    [{ colour: 'ates' }, 'ates', 'ates'],
    [{ colour: 'ates', atesCurated: false, base: 'winter' }, 'none', 'winter'],
    [{ returnActive: true, powderActive: true }, 'none', 'return'],
    [{ powderActive: true, base: 'winter' }, 'none', 'powder'],
    [{ ready: false }, 'none', 'photo'],
  ] as const) {
    expect(terrainPaint({ ...shown, ...changes })).toEqual({ reading, mode, slopeTint: reading === 'slope' });
  }
});

test('a press on the colour in effect switches it off, another one takes the place of the way back', () => {
  expect(chooseTerrainColour('slope', 'slope', false)).toEqual({ colour: 'none', returnOff: false });
  expect(chooseTerrainColour('none', 'ates', true)).toEqual({ colour: 'ates', returnOff: true });
  expect(chooseTerrainColour('none', 'none', true)).toEqual({ colour: 'none', returnOff: false });
});

test('avalanche terrain can be chosen once it is there, and always be switched off', () => {
  const ates = (...state: Parameters<typeof terrainChips>) => terrainChips(...state)[1];
  expect(ates('none', true, 'ready')).toMatchObject({ enabled: true, reason: null, note: null });
  expect(ates('ates', true, 'loading')).toMatchObject({ selected: true, enabled: true, reason: 'loading', note: null });
  expect(ates('none', true, 'none')).toMatchObject({ enabled: false, reason: 'none', note: 'unreachable' });
  expect(ates('none', false, 'ready')).toMatchObject({ enabled: false, reason: 'none', note: 'uncurated' });
});

test('explains the colours of the 3D view, else shows the sky', () => {
  const slot = (changes: Partial<Parameters<typeof dockSlot>[0]>) =>
    dockSlot({ in3d: true, terrainLoaded: true, returnActive: false, reading: 'slope', ...changes }).legend;
  expect([
    slot({}),
    slot({ returnActive: true }),
    slot({ reading: 'none' }),
    slot({ in3d: false }),
    slot({ terrainLoaded: false }),
  ]).toEqual(['slope', 'return', null, null, null]);
});
