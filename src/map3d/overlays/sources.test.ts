import { expect, test } from 'vitest';
import type { CloudFrame } from '@/conditions/cloudFrame';
import { sayIn } from '@/core/text/text';
import type { ReachField } from '@/terrain/reach/reach';
import { SCENE_DEFAULTS } from '../sceneInputs';
import { smallTerrain } from '../terrain/smallTerrain.node';
import { creditLine, type ShownSources, sourceRows } from './sources';

const plain: ShownSources = { ...SCENE_DEFAULTS, data: smallTerrain([[0, 1], [0, 1]]), osmStatus: 'loading', ates: null }; // biome-ignore format: one grid
const rows = (shown: Partial<ShownSources>) => sourceRows({ ...plain, ...shown }, sayIn('en')).map(({ k, v }) => `${k}: ${v}`);

test('only what the picture shows is credited', () => {
  expect([creditLine(plain), rows({})]).toEqual(['', ['OSM: loading OSM facility data… © OpenStreetMap']]);
  const stamped = smallTerrain([[0, 1], [0, 1]], {
    attribution: { terrain: 'Terrain © GSI' },
    pack: { stampedAt: '2026-10-01T03:00:00Z', files: { 'ates.png': { sha: '0123456789abcdef' } } },
  }); // biome-ignore format: one grid
  const clouds = {} as CloudFrame;
  expect(creditLine({ ...plain, data: stamped, osmStatus: 'ready', terrainMode: 'photo', clouds })).toBe(
    'Terrain © GSI · © OpenStreetMap · © GSI · Open-Meteo',
  );
  expect(creditLine({ ...plain, terrainMode: 'powder', clouds, cloudsHidden: true })).toBe('');
  expect(rows({ data: stamped, terrainMode: 'ates', ates: { data: new Uint8Array(), width: 3, height: 2 } })).toContain(
    'ATES: 3×2 · 01234567',
  );
  expect(rows({ data: stamped })[0]).toBe('Terrain: Terrain © GSI · baked 2026-10-01');
  expect(rows({ terrainMode: 'return', reach: { meta: { v: 2, model: 'bc' } } as ReachField })).toContain('Way back: v5.2 · bc');
});
