import { expect, test } from 'vitest';
import { parseGuideEvent } from './events/guideEvent';
import { eventsForTerrain, guidesForTerrain, parseGuide } from './guideBoard';
import { appGuideReferralUrl } from './serviceAreas';

test('a guide is read with what there is, and not at all without an id', () => {
  expect(
    parseGuide({ id: 'g', url: { ja: 'https://example.com/ja', en: 'nowhere' }, quals: [{ body: 'JMGA' }, { level: 'II' }] }),
  ).toMatchObject({
    url: { ja: 'https://example.com/ja', en: 'https://example.com/ja' },
    serviceAreas: [],
    quals: [{ body: 'JMGA', level: '', verified: false }],
  });
  expect(parseGuide({ id: '' })).toBeNull();
  expect(parseGuide(['g'])).toBeNull();
});

test('guides are here when they live or work in the service area of the peak', () => {
  const guides = [{ id: 'a', baseArea: 'niseko' }, { id: 'b', baseArea: 'furano', serviceAreas: ['niseko'] }, { id: 'c' }].map(
    (guide) => parseGuide(guide)!,
  );
  const ids = (terrainId: string) => Object.values(guidesForTerrain(guides, terrainId)).map((list) => list.map(({ id }) => id).join(''));
  expect(ids('yotei')).toEqual(['ab', 'c']);
  expect(ids('rishiri')).toEqual(['', 'abc']);
});

test('events on the peak come first, then those in its service area; what ended six hours ago is gone', () => {
  const now = Date.parse('2026-01-10T20:00+09:00');
  const day = (date: string) => ({ id: date, startsAt: `2026-01-${date}T08:00` });
  const board = Object.entries({
    far: { startsAt: '2026-01-11T08:00' },
    near: { startsAt: '2026-01-13T08:00', area: 'niseko' },
    later: { startsAt: '2026-01-14T08:00', terrainId: 'yotei' },
    sooner: { startsAt: '2026-01-12T08:00', terrainId: 'yotei' },
    fiveHoursAgo: { startsAt: '2026-01-10T08:00', endsAt: '2026-01-10T15:00' },
    sevenHoursAgo: { startsAt: '2026-01-10T08:00', endsAt: '2026-01-10T13:00' },
    thisDay: { startsAt: '2026-01-10T00:00', allDay: true },
    unreadable: { startsAt: 'soon' },
    open: { startsAt: '2026-01-03T08:00', booking: { dateMode: 'candidates', dates: [day('03'), day('17')] } },
    chosenAndOver: {
      startsAt: '2026-01-17T08:00',
      booking: { dateMode: 'candidates', dates: [day('03'), day('17')], confirmedDateId: '03' },
    },
  }).map(([id, event]) => parseGuideEvent({ id, guideId: 'g', kind: 'group', ...event })!);
  const ids = (terrainId: string) => eventsForTerrain(board, terrainId, now).map(({ id }) => id);
  expect(ids('yotei')).toEqual(['sooner', 'later', 'near', 'open', 'thisDay', 'fiveHoursAgo', 'far']);
  expect(ids('')).toEqual(['open', 'thisDay', 'fiveHoursAgo', 'far', 'sooner', 'near', 'later']);
});

test('the page on which to ask for a guide learns what it understands', () => {
  const ask = (more: object) => appGuideReferralUrl('en', { terrainId: 'yotei', ...more }, 'https://example.com/');
  const plain = 'https://example.com/guides/?source=app-plan&area=niseko&terrain=yotei';
  expect(ask({ routeId: 'yotei-12', date: '2026-02-28', level: 'expert' })).toBe(`${plain}&route=yotei-12&date=2026-02-28&level=expert`);
  for (const nonsense of [
    { routeId: 'yotei-0' },
    { routeId: 'yotei-01' },
    { routeId: 'rishiri-1' },
    { date: '2026-02-30' },
    { level: 'Expert' },
  ]) {
    expect(ask(nonsense)).toBe(plain);
  }
  expect(appGuideReferralUrl('ja', { terrainId: 'asahidake' })).toMatch(/^https:\/\/[^/]+\/ja\/guides\/\?/);
  expect(appGuideReferralUrl('zh-Hans', { terrainId: 'rishiri' })).toBeNull();
});
