import { expect, it, vi } from 'vitest';
import { createPresses } from './presses';

it('takes a double press on a switch for one, whichever switches it hits, and every tap', () => {
  vi.useFakeTimers({ now: 10_000 });
  const done: string[] = [];
  const { pill, tap } = createPresses({
    current: { situation: () => 'view=2d', refuse: (key) => (key === 'greyed' ? 'view2d' : null), onPressed() {} },
  });
  const press = (key: string) => (key === 'locate' ? tap : pill)(() => done.push(key), key);
  for (const [atMs, key] of [
    [0, 'view'],
    [299, 'return'],
    [299, 'locate'],
    [299, 'greyed'],
    [300, 'powder'],
    [599, 'view'],
    [-5000, 'winter'],
  ] as const) {
    vi.setSystemTime(10_000 + atMs);
    press(key);
  }
  expect(done).toEqual(['view', 'locate', 'powder', 'winter']);
  vi.useRealTimers();
});
