import { describe, expect, it } from 'vitest';
import { type FreshnessKind, freshness, freshnessStamp, isIsoDate, isTodaysTranscript, staleLine } from './freshness';

const TODAY = '2026-02-13';

it.each([
  ['transcript', '2026-02-13', 0, false],
  ['transcript', '2026-02-12', 1, true],
  ['transcript', '2026-02-20', 0, false],
  ['alert', '2026-02-06', 7, false],
  ['alert', '2026-02-05', 8, true],
  ['reference', '2025-02-13', 365, false],
  ['reference', '2025-02-12', 366, true],
] as const)('judges a %s of %s', (kind, asOf, ageDays, stale) => {
  expect(freshness(kind, asOf, TODAY)).toMatchObject({ kind, asOf, today: TODAY, ageDays, stale, unknown: false });
  if (kind === 'transcript') expect(isTodaysTranscript(asOf, TODAY)).toBe(!stale);
});

it('treats invalid dates as unknown and old', () => {
  expect(['2026-02-30', '2026-13-01', '2026-1-05', '2026-00-10', '2026-01-32', null, 20260213].map(isIsoDate)).toEqual([
    true,
    false,
    false,
    false,
    false,
    false,
    false,
  ]);
  expect(freshness('transcript', undefined, TODAY)).toMatchObject({ asOf: null, today: TODAY, ageDays: null, stale: true, unknown: true });
  expect(freshness('alert', TODAY, '')).toMatchObject({ asOf: TODAY, today: '', ageDays: null, stale: true, unknown: true });
  expect(isTodaysTranscript(null, TODAY)).toBe(false);
});

describe('says it', () => {
  const at = (kind: FreshnessKind, asOf: string | null) => freshness(kind, asOf, TODAY);

  it('in a stamp', () => {
    expect(freshnessStamp(at('transcript', '2026-02-10'), 'en')).toBe('2026-02-10 transcribed · 3 days ago');
    expect(freshnessStamp(at('transcript', '2026-02-12'), 'en', false)).toBe('2026-02-12 entered · 1 day ago');
    expect(freshnessStamp(at('transcript', '2026-02-12'), 'ja')).toBe('2026-02-12 入力 · 1日前');
    expect(freshnessStamp(at('alert', TODAY), 'en')).toBe('confirmed today');
    expect(freshnessStamp(at('transcript', null), 'en', false)).toBe('entry date unknown');
    expect(freshnessStamp(freshness('reference', TODAY, ''), 'en')).toBe('confirmation date unknown');
  });

  it('in a warning', () => {
    expect(staleLine(at('transcript', TODAY), 'en')).toBeNull();
    const lines = [
      staleLine(at('alert', '2026-01-01'), 'en'),
      staleLine(at('reference', '2020-01-01'), 'en'),
      staleLine(at('transcript', '2026-02-12'), 'en'),
      staleLine(at('transcript', null), 'en'),
      staleLine(at('transcript', '2026-02-12'), 'en', false),
      staleLine(at('transcript', null), 'en', false),
    ];
    expect(lines.map((line) => line?.slice(0, 32))).toEqual([
      'This is what Kelvaron last confi',
      'We have not re-checked this for ',
      "This is not today's bulletin. Av",
      'We do not know when this was tra',
      'This value was not entered today',
      'We do not know when this value w',
    ]);
  });
});
