import { expect, test } from 'vitest';
import { AT_MODEL, type Figures, hoursOf, SNOWFALL, SNOWFALL_CM, westWind } from './driftHours';
import { driftSummary } from './driftSummary';
import { clampDriftIdx, driftBudget, WINDS, windAtElevation, windowStartIdx } from './snowBudget';

test('counts new snow by band, as snow or rain falls there', () => {
  const newSnow = (figures: Figures, bandsM: number[]) => Array.from(bandsM, (_, b) => budgetOf(figures, bandsM).cumSnow[2 * b + 1]);
  const budgetOf = (figures: Figures, bandsM: number[]) => driftBudget(hoursOf([figures]), { bandsM, modelElevM: 1000, ridgeM: 2000 });
  const cases: [string, Figures, number[], number[]][] = [
    ['at the model height', SNOWFALL, [1000], [SNOWFALL_CM]],
    ['colder air above makes lighter snow', { snowfallCm: 0.7, tempC: -2 }, [1000, 2000], [1.2, 1.85]],
    ['wet snow still counts, rain does not', { snowfallCm: 0.7, tempC: 1.5 }, [1000, 990], [0.5, 0]],
    ['rain below is snow above', { rainMm: 1, tempC: 2 }, [1000, 2000], [0, 1.45]],
  ];
  for (const [name, figures, bandsM, expected] of cases) {
    expect(newSnow(figures, bandsM), name).toEqual(expected.map((cm) => expect.closeTo(cm, 5)));
  }
});

test('wind moves loose snow, less of it with age, and none after a thaw', () => {
  const movedIn = (...figures: Figures[]) => Array.from(driftBudget(hoursOf(figures), AT_MODEL).movedCm);
  // Fresh snow moves above 4.5 m/s: 1 - e^(-(10 - 4.5) · 10³ / 8000) of it.
  const [moved, again] = movedIn({ ...SNOWFALL, ...westWind(10) }, { tempC: -10, ...westWind(10) });
  expect(moved).toBeCloseTo(SNOWFALL_CM * (1 - Math.exp(-5.5 / 8)), 5);
  expect(again).toBeLessThan((SNOWFALL_CM - moved!) * (1 - Math.exp(-5.5 / 8)));
  expect(movedIn({ ...SNOWFALL, ...westWind(4.4) })).toEqual([0]);
  expect(movedIn(SNOWFALL, { tempC: 0.1 }, { tempC: -10, ...westWind(20) })).toEqual([0, 0, 0]);
  expect(movedIn(SNOWFALL, { tempC: -10, rainMm: 0.1 }, { tempC: -10, ...westWind(20) })[2]).toBe(0);

  const { utMs } = driftBudget(hoursOf([{ ...SNOWFALL, tempC: -5 }, ...Array(60).fill({}), { tempC: 3 }]), AT_MODEL);
  expect([utMs[0], utMs[60], utMs[61]]).toEqual([4.5, 9.43 - 0.9 + 0.0825, 9.9].map(Math.fround));
});

test('moved snow is booked to the nearest directions, and to normal and strong wind', () => {
  const share = (ms: number, fromDeg: number) => {
    const { cumMoved, movedCm } = driftBudget(hoursOf([{ ...SNOWFALL, ...westWind(ms), wind10FromDeg: fromDeg }]), AT_MODEL);
    return Array.from(cumMoved.subarray(WINDS), (cm) => Math.round((100 * cm) / movedCm[0]!));
  };
  const booked = (parts: Record<number, number>) => Array.from({ length: WINDS }, (_, wind) => parts[wind] ?? 0);
  expect(share(10, 270)).toEqual(booked({ 24: 100 }));
  expect(share(15, 270)).toEqual(booked({ 24: 50, 25: 50 }));
  expect(share(18, 348.75)).toEqual(booked({ 1: 50, 31: 50 }));
});

test('the wind at a height lies between the levels, and turns into the surface wind below them', () => {
  const [hour] = hoursOf([
    {
      ...westWind(5),
      levels: [
        { hPa: 700, heightM: 3000, kmh: 72, fromDeg: 270 },
        { hPa: 850, heightM: 1500, kmh: 36, fromDeg: 270 },
      ],
    },
  ]);
  const msAt = (heightM: number, from = hour!) => windAtElevation(from, heightM)?.ms;
  expect([4000, 3000, 2250, 1500, 1350, 1200, 0].map((heightM) => msAt(heightM))).toEqual(
    [20, 20, 15, 10, 7.5, 5, 5].map((ms) => expect.closeTo(ms, 6)),
  );
  expect(msAt(0, { ...hour!, wind10Kmh: null })).toBeCloseTo(10);
  expect(windAtElevation(hoursOf([{}])[0]!, 500)).toBeNull();
  expect(windAtElevation(hour!, 2250)!.fromDeg).toBeCloseTo(270);

  // Over a band the surface wind fades out between the model's ground and 300 m below the ridge.
  const { windMs, ridgeKmh } = driftBudget([hour!], { bandsM: [1500, 2000, 2700], modelElevM: 1300, ridgeM: 3000 });
  expect([...windMs, ridgeKmh[0]]).toEqual(
    [5 + (5 * 200) / 1400, 5 + ((40 / 3 - 5) * 700) / 1400, 18, 72].map((ms) => expect.closeTo(ms, 4)),
  );
});

test('a summary tells what snow and wind did between two hours', () => {
  const hours = hoursOf([SNOWFALL, { ...SNOWFALL, ...westWind(10) }, { tempC: -10, ...westWind(6) }, { tempC: -10 }]);
  hours[1]!.levels = [{ hPa: 850, heightM: 1500, kmh: 50, fromDeg: 300 }];
  const budget = driftBudget(hours, { ...AT_MODEL, ridgeM: 1500 });
  const whole = driftSummary(budget, Number.NaN);
  expect(whole).toMatchObject({ fromIdx: 0, uptoIdx: 3, noSnow: false, noTransport: false, ridgeMaxTime: '2025-01-10T01:00' });
  expect([whole.newSnowCm, whole.ridgeMaxKmh]).toEqual([2 * SNOWFALL_CM, 50].map((value) => expect.closeTo(value, 4)));
  expect(whole.transportedShare).toBeCloseTo((budget.movedCm[1]! + budget.movedCm[2]!) / whole.newSnowCm, 5);
  expect(driftSummary(budget, 3, 3)).toMatchObject({
    newSnowCm: 0,
    noSnow: true,
    noTransport: true,
    dominantFromDeg: null,
    windRangeKmh: null,
  });
  expect(driftSummary(budget, 0, 9)).toMatchObject({ fromIdx: 4, uptoIdx: 0, newSnowCm: 0, ridgeMaxKmh: null });
  expect(driftSummary(budget, 0)).toMatchObject({ noSnow: false, noTransport: true, loadedAspects8: Array(8).fill(0) });

  const west = driftSummary(driftBudget(hoursOf([{ ...SNOWFALL, ...westWind(10) }]), AT_MODEL), 0);
  expect(west.dominantFromDeg).toBeCloseTo(270);
  expect(west.windRangeKmh).toEqual([expect.closeTo(36, 4), expect.closeTo(36, 4)]);
  expect(west.loadedAspects8.map((part) => Math.round(part * 240))).toEqual([20, 50, 100, 50, 20, 0, 0, 0]);
  expect([clampDriftIdx(budget, -5), clampDriftIdx(budget, 2.9), clampDriftIdx(budget, 99)]).toEqual([-1, 2, 3]);
  expect([windowStartIdx(71), windowStartIdx(80.5), windowStartIdx(5, 3), windowStartIdx(Number.NaN)]).toEqual([0, 9, 3, 0]);
});
