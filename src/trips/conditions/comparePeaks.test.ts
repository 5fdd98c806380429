import { act, renderHook } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AREAS } from '@/core/areas/areas';
import { comparePeaks } from './comparePeaks';
import { useAnswer } from './useAnswer';

const PEAKS = AREAS.slice(0, 2);

/** Forecasts that begin on the given day, for the first peak only, and a service that answers with a text and a status. */
function world(firstDay: number, answer: object, status = 200) {
  const sent: { items: object[] }[] = [];
  vi.stubGlobal('fetch', async (url: string, init: { body?: string }) => {
    if (url.endsWith('/api/compare')) {
      sent.push(JSON.parse(init.body!));
      return Response.json(answer, { status });
    }
    const isFirst = url.includes(String(PEAKS[0]!.center[0]));
    const time = [0, 1].map((days) => `2027-01-${firstDay + days}`);
    return isFirst
      ? Response.json({ daily: { time, snowfall_sum: [1, 12], wind_direction_10m_dominant: [0, 310] } })
      : new Response('', { status: 503 });
  });
  return sent;
}

it('sends the figures of tomorrow in Japan, and says which peak has none', async () => {
  const sent = world(15, { text: 'A is snowier.' });
  expect(await comparePeaks(PEAKS, '2027-01-15', 'zh-Hant')).toBe('A is snowier.');
  expect(sent).toMatchObject([
    {
      locale: 'en',
      items: [
        { id: 'yotei', facts: { tomorrowNewSnowCm: 12, tempMaxC: null, windFrom: 'NW', summitM: 1898 } },
        { facts: { unavailable: true } },
      ],
    },
  ]);
  // The service's first day is tomorrow already: its second one is not.
  const late = world(16, { text: 'x' });
  await comparePeaks(PEAKS, '2027-01-15', 'ja');
  expect(late).toMatchObject([{ locale: 'ja', items: [{ facts: { tomorrowNewSnowCm: 1 } }, {}] }]);
});

it.each([
  [{ text: 'A is snowier.' }, 500],
  [{ text: ' ' }, 200],
  [{}, 200],
])('takes %j with status %s for no comparison', async (answer, status) => {
  world(15, answer, status);
  await expect(comparePeaks(PEAKS, '2027-01-15', 'en')).rejects.toThrow();
});

it('shows an answer only below its own question', async () => {
  const pending: ((answer: string) => void)[] = [];
  const ask = () => new Promise<string>((resolve) => pending.push(resolve));
  const { result, rerender } = renderHook(({ question }) => useAnswer(question, ask), { initialProps: { question: 'today' } });
  act(() => void result.current.run());
  act(() => void result.current.run());
  expect([pending.length, result.current.busy]).toEqual([1, true]);

  rerender({ question: 'tomorrow' });
  expect(result.current.busy).toBe(false);
  act(() => void result.current.run());
  await act(async () => pending[0]!('of today'));
  expect(result.current).toMatchObject({ busy: true, answer: null });
  await act(async () => pending[1]!('of tomorrow'));
  expect(result.current).toMatchObject({ busy: false, answer: 'of tomorrow' });
  rerender({ question: 'today' });
  expect(result.current.answer).toBeNull();
});
