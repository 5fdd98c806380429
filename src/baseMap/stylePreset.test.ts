import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { DEFAULT_PRESET, gradeRasterPaint, hexA, hillshadePaint, mergePreset } from './stylePreset';

beforeEach(() => {
  vi.resetModules();
  vi.spyOn(console, 'log').mockReturnValue();
});
afterEach(() => vi.unstubAllGlobals());

it('takes from a served preset only what makes sense', () => {
  const { hillshade, grade } = DEFAULT_PRESET;
  expect(mergePreset(null)).toBe(DEFAULT_PRESET);
  expect(mergePreset({ v: '2', hillshade: { enabled: false }, grade: [] })).toEqual({
    ...DEFAULT_PRESET,
    hillshade: { ...hillshade, enabled: false },
  });
  const served = JSON.parse(
    '{"v":3,"terrainExaggeration":1e999,"hillshade":{"shadowColor":""},"grade":{"tint":"#ffffff","saturate":null}}',
  );
  expect(mergePreset(served)).toEqual({ ...DEFAULT_PRESET, v: 3, grade: { ...grade, tint: '#ffffff' } });
});

it('asks once a run, and keeps the built-in preset without a usable answer', async () => {
  const answers = [
    async () => Promise.reject(new TypeError('no signal')),
    async () => new Response('<!doctype html>'),
    async () => new Response('{"v":9}', { status: 503 }),
  ];
  for (const answer of answers) {
    vi.resetModules();
    const asked = vi.fn(answer);
    vi.stubGlobal('fetch', asked);
    const { loadPreset, presetStore } = await import('./stylePreset');
    await loadPreset('https://web.example');
    await loadPreset('https://web.example');
    expect(asked).toHaveBeenCalledTimes(1);
    expect(presetStore.get().v).toBe(1);
  }

  vi.resetModules();
  vi.stubGlobal('fetch', async (url: string) => Response.json({ v: url === 'https://web.example/opsmap/style-preset.json' ? 9 : 0 }));
  const { loadPreset, presetStore } = await import('./stylePreset');
  const changed = vi.fn();
  presetStore.subscribe(changed);
  await loadPreset('https://web.example');
  expect([presetStore.get().v, changed.mock.calls.length]).toEqual([9, 1]);
});

it.each([
  ['#ABCDEF', 0.5, 'rgba(171,205,239,0.5)'],
  [' 2e4a6b ', 1, 'rgba(46,74,107,1)'],
  ['#abc', 0.5, 'rgba(0,0,0,0)'],
  ['rgb(1,2,3)', 0.5, 'rgba(0,0,0,0)'],
])('gives %j the alpha %d', (colour, alpha, expected) => {
  expect(hexA(colour, alpha)).toBe(expected);
});

it.each([
  [
    { saturate: 2.5, contrast: -3 },
    { 'raster-saturation': 1, 'raster-contrast': -1 },
  ],
  [{ brightness: 0.8 }, { 'raster-brightness-min': 0, 'raster-brightness-max': 0.8 }],
  [{ brightness: 2.5 }, { 'raster-brightness-min': 1, 'raster-brightness-max': 1 }],
])('grades the imagery by %j', (grade, paint) => {
  expect(gradeRasterPaint({ ...DEFAULT_PRESET, grade: { ...DEFAULT_PRESET.grade, ...grade } })).toMatchObject(paint);
});

it('thins the colours of the hillshade where it lies on imagery', () => {
  expect(hillshadePaint(DEFAULT_PRESET)).toMatchObject({ 'hillshade-shadow-color': '#2e4a6b' });
  expect(hillshadePaint(DEFAULT_PRESET, 0.42)).toMatchObject({ 'hillshade-shadow-color': 'rgba(46,74,107,0.42)' });
});
