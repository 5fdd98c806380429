import { expect, it } from 'vitest';
import { liveSeatNote, type MapPillInput, mapPillRows, seatForPress, seatSignature } from './seats';

const rows = (changes: Partial<MapPillInput> = {}) =>
  mapPillRows({ in3d: true, wx: 'ready', returnCurated: true, hazardCount: 2, ...changes });

it('knows of each pill whether it can act, and why not', () => {
  expect([
    seatSignature(rows()),
    seatSignature(rows({ in3d: false, wx: 'loading' })),
    seatSignature(rows({ in3d: false, wx: 'offline', returnCurated: false, hazardCount: 0 })),
  ]).toEqual([
    'main=cloud,return,terrain,powder,more more=wind,hazards,winter,plain',
    'main=cloud:wxLoading,return:view2d,terrain:view2d,powder:view2d,more more=wind:wxLoading,hazards,winter:view2d,plain:view2d',
    'main=cloud:wxNone,return:noReturnData,terrain:view2d,powder:view2d,more more=wind:wxNone,hazards:noHazardNotes,winter:view2d,plain:view2d',
  ]);
});

it('shows a note only while its reason holds', () => {
  const note = { id: 'wind', reason: 'wxLoading' } as const;
  const notes = (['loading', 'offline', 'ready'] as const).map((wx) => liveSeatNote(rows({ wx }), note));
  expect(notes).toEqual([note, null, null]);
});

it('finds the pill that a press was for', () => {
  expect(['base:winter', 'powder', 'locate'].map((key) => seatForPress(rows(), key)?.id)).toEqual(['winter', 'powder', undefined]);
});
