import { describe, expect, it } from 'vitest';
import { AREAS, makeGlobalArea } from '@/core/areas/areas';
import { accidentReport, measuredLine, planningAreaLine, reportFixOf } from './accidentReport';

const at = (latitude: number, longitude: number, accuracy: number | null, timestamp: number) =>
  reportFixOf({ coords: { latitude, longitude, accuracy, altitude: null, speed: null, heading: null }, timestamp });
const MORNING = Date.parse('2026-01-15T09:30+09:00');

describe('the accident report', () => {
  it('reads line by line as the responders know it', () => {
    expect(accidentReport(at(42.8, 140.81155, 12.1, MORNING), AREAS[0], 'en').split('\n')).toEqual([
      '【山岳遭難・通報 / Mountain accident report】',
      'Location: 42.80000, 140.81155',
      'GPS measured: 2026-01-15 09:30 JST · Horizontal accuracy: ±13 m',
      'Planning area: 羊蹄山 Mt Yotei（ニセコ / Niseko）',
      '状況 / Situation: ＿名中＿名負傷 / ___ injured of ___',
      '症状 / Condition: ＿＿＿',
      '通報者 / Caller: 氏名＿＿ 電話＿＿',
      '※ 電話を切らずに指示を待つ / stay on the line',
    ]);
  });

  it('says when there is no position, and leaves the measured line out', () => {
    const lines = accidentReport(null, undefined, 'en').split('\n');
    expect(lines).toHaveLength(7);
    expect(lines.slice(1, 3)).toEqual(['Location: (location not set)', 'Planning area: —']);
  });

  it('names no mountain but the one where the user is', () => {
    const added = makeGlobalArea('Mt Furano West', 142.6, 43.4);
    const line = '計画で選択した山: Mt Furano West（ユーザー追加 / Added peak）';
    expect(planningAreaLine(null, added, 'ja')).toBe(line);
    expect(planningAreaLine(at(43.42, 142.64, 5, MORNING), added, 'ja')).toBe(line);
    for (const area of [added, AREAS[0]]) expect(planningAreaLine(at(43.66, 142.83, 5, MORNING), area, 'ja')).toBeNull();
  });
});

it.each([
  ['a time before midnight UTC', 0, Date.parse('2026-01-14T23:59:30Z'), '2026-01-15 08:59 JST · Horizontal accuracy: ±0 m'],
  ['no accuracy and no time', null, 0, '— · Horizontal accuracy: —'],
  ['nonsense for both', -1, 1e17, '— · Horizontal accuracy: —'],
])('dates and measures a position with %s', (_, accuracy, timestamp, expected) => {
  expect(measuredLine(at(43, 141, accuracy, timestamp), 'en')).toBe(`GPS measured: ${expected}`);
});
