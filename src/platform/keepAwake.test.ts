import { expect, it, vi } from 'vitest';

/** As on the phone: the first holder lights the window that is there, and only with a window can a holder go. */
const phone = vi.hoisted(() => ({ holders: new Set<string>(), window: { lit: false } as { lit: boolean } | null }));

vi.mock('expo-keep-awake', () => {
  const inWindow = (change: (window: { lit: boolean }) => void) => async () => {
    if (!phone.window) throw new Error('no window');
    change(phone.window);
  };
  return {
    activateKeepAwakeAsync: (tag: string) =>
      inWindow((window) => {
        if (phone.holders.size === 0) window.lit = true;
        phone.holders.add(tag);
      })(),
    deactivateKeepAwake: (tag: string) =>
      inWindow((window) => {
        if (phone.holders.size === 1 && phone.holders.has(tag)) window.lit = false;
        phone.holders.delete(tag);
      })(),
  };
});

const { keepAwake } = await import('./keepAwake.ts');

it('lights the next window too, when the last one closed before its holders let go', async () => {
  const undo = keepAwake('recording');
  expect(phone.window?.lit).toBe(true);
  phone.window = null;
  undo();
  await Promise.resolve();

  phone.window = { lit: false };
  const undoNext = keepAwake('recording');
  expect(phone.window.lit).toBe(true);
  undoNext();
  expect(phone.window.lit).toBe(false);
});
