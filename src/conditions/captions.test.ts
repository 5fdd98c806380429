import { expect, test, vi } from 'vitest';
import { LANGS } from '@/core/text/text';
import { askDirectly } from '../../sandbox/askDirectly';
import { situation } from '../../sandbox/situation';
import { summitSky, windCaptionParts, wxCaption, wxClock, wxThumbGlyph } from './captions';
import { type CloudFrame, cloudFrameAt } from './cloudFrame';
import { type CloudDay, fetchWxClouds } from './clouds';
import { startOnWinterMorning } from './winterMorning';

vi.mock('@/platform/http', () => ({ request: askDirectly }));

startOnWinterMorning();

const FRAME: CloudFrame = {
  lowPct: 80,
  midPct: 20,
  highPct: 0,
  lowBaseM: 1180,
  sectors: [],
  shroud: 0.5,
  windFromDeg: null,
  windKmh: 12,
  msmValid: false,
  ridgeWindKmh: 34.6,
  ridgeWindFromDeg: 310,
  ridgeLevelHpa: 850,
  ridgeHeightM: 1530,
};

test('a caption says the hour, the sky, the wind and how far to trust them', () => {
  const caption = (reading: 'cloud' | 'wind' | 'both', frame = FRAME) => wxCaption({ hour: 9.5, frame, reading, lang: 'en' });
  expect(caption('both')).toBe('09:30 · Summit in cloud · cloud base ~1200 m · Ridge wind · ~1500 m · 35 km/h NW · reference');
  expect(caption('cloud', { ...FRAME, msmValid: true })).toBe('09:30 · Summit in cloud · cloud base ~1200 m');
  expect(caption('wind', { ...FRAME, ridgeLevelHpa: null })).toBe('09:30 · Surface wind · 12 km/h · reference');
  expect(windCaptionParts({ ...FRAME, ridgeLevelHpa: null, windKmh: null }, 40.5, 'en')).toEqual(['no wind data', 'gusts est. 41 km/h']);
});

test('each weather reads like itself in every language', async () => {
  for (const [weather, english] of [
    ['fair', /^12:00 · Summit clear · Ridge wind · ~2000 m · \d+ km\/h \w+$/],
    ['storm', /^12:00 · Summit in cloud · cloud base ~1\d00 m · Ridge wind · ~2000 m · \d\d km\/h \w+$/],
    ['calm', /^12:00 · Summit clear · Ridge wind · ~2000 m · \d km\/h \w+$/],
    ['thaw', /^12:00 · Summit in cloud · cloud base ~1\d00 m · Ridge wind · ~2000 m · \d\d km\/h SW?$/],
    ['missing', /^12:00 · cloud data unavailable · no wind data · reference$/],
  ] as const) {
    situation.weather = weather;
    // The last forecast is no longer kept.
    vi.setSystemTime(Date.now() + 16 * 60_000);
    const forecast = (await fetchWxClouds(140.8066, 42.8168, 1898))!;
    const captions = LANGS.map((lang) => wxCaption({ hour: 12, frame: cloudFrameAt(forecast, 12), reading: 'both', lang }));
    expect(captions[LANGS.indexOf('en')]).toMatch(english);
    expect(new Set(captions).size).toBe(LANGS.length);
  }
});

test('the sky has three verdicts, and none without its figures', () => {
  expect(summitSky(true, null, null, null)).toBe('covered');
  expect(summitSky(null, 0, 0, 0)).toBeNull();
  expect(summitSky(false, 0, null, 0)).toBeNull();
  expect(summitSky(false, 39, 39, 69)).toBe('clear');
  for (const [low, mid, high] of [
    [40, 0, 0],
    [0, 40, 0],
    [0, 0, 70],
  ] as const)
    expect(summitSky(false, low, mid, high)).toBe('partial');
});

test('the slider shows its clock, and the sun from sunrise to sunset', () => {
  expect([9.5, 24 - 1 / 3600, -1, null, Number.NaN].map(wxClock)).toEqual(['09:30', '00:00', '00:00', '--:--', '--:--']);
  const day: CloudDay = { date: '2025-01-15', sunriseH: 7, sunsetH: 16.28, coarse: false };
  expect([6.99, 7, 16.28, 16.3].map((hour) => wxThumbGlyph(hour, day))).toEqual(['☾', '☀', '☀', '☾']);
  expect(wxThumbGlyph(12, null)).toBe('☾');
});
