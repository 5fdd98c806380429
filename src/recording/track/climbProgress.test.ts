import { expect, it } from 'vitest';
import { type AnnounceOptions, announce, type ClimbAccum, type ClimbFix, initAccum } from './climbProgress';
import { METRES_A_DEGREE } from './trackFixture';

const START: ClimbFix = { lat: 43, lon: 142, ele: 500, t: 0 };
/** A place that many metres north of the start. */
const at = (northM: number, ele: number | undefined, minutes: number): ClimbFix => ({
  lat: 43 + northM / METRES_A_DEGREE,
  lon: 142,
  ele,
  t: minutes * 60_000,
});

function speak(fixes: readonly ClimbFix[], options: Partial<AnnounceOptions> = {}): { lines: (string | null)[]; accum: ClimbAccum } {
  let accum = initAccum(START);
  const lines = fixes.map((fix) => {
    const next = announce(accum, fix, { lang: 'en', ...options });
    accum = next.accum;
    return next.line;
  });
  return { lines, accum };
}

it('speaks every 100 m of ascent or kilometre, and counts both from the last line', () => {
  const { lines } = speak([
    at(999, 599, 30),
    at(1000.1, 599, 31),
    at(1100, 690, 40),
    at(1200, 699.5, 42),
    at(1300, 500, 50),
    at(1300, 601, 60),
  ]);
  expect(lines).toEqual([
    null,
    'Climbed 99 metres, 1.0 kilometres.',
    null,
    'Climbed 200 metres, 1.2 kilometres.',
    null,
    'Climbed 301 metres, 1.3 kilometres.',
  ]);
});

it.each([
  ['en', 'Climbed 300 metres, 2.5 kilometres. 500 vertical metres to the top, about 100 minutes.'],
  ['ja', '300メートル登りました。2.5キロ。山頂まで標高差500メートル、約100分。'],
  ['zh-Hant', '已爬升300公尺,2.5公里。距山頂高差500公尺,約100分鐘。'],
  ['zh-Hans', '已爬升300公尺,2.5公里。距山頂高差500公尺,約100分鐘。'],
])('names what is left to the summit (%s)', (lang, line) => {
  expect(speak([at(2500, 800, 60)], { lang, summitM: 1300 }).lines).toEqual([line]);
});

it('says nothing of a summit that is unknown, reached, or not being climbed', () => {
  for (const summitM of [undefined, 0, 800]) {
    expect(speak([at(2500, 800, 60)], { summitM }).lines).toEqual(['Climbed 300 metres, 2.5 kilometres.']);
  }
  expect(speak([at(2500, 500, 60)], { summitM: 900 }).lines).toEqual(['Climbed 0 metres, 2.5 kilometres. 400 vertical metres to the top.']);
});

it('takes one minute as the least time of a climb', () => {
  expect(speak([at(0, 600, 1 / 6)], { summitM: 800 }).lines).toEqual([
    'Climbed 100 metres, 0.0 kilometres. 200 vertical metres to the top, about 2 minutes.',
  ]);
});

it('counts no climb at a fix without elevation, and goes on from the one before', () => {
  const { accum } = speak([at(10, 540, 1), at(20, undefined, 2), at(30, 550, 3)]);
  expect(accum).toMatchObject({ ascentM: 50, lastEle: 550 });
});
