import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { HEADING_UNKNOWN, useHeading } from './useHeading';

const phone = vi.hoisted(() => ({ answer: (_granted: boolean) => {}, turn: null as ((heading: object) => void) | null }));
vi.mock('@/platform/location', () => ({
  location: {
    permission: () => new Promise((resolve) => (phone.answer = (granted) => resolve({ granted }))),
    watchHeading: (hear: (heading: object) => void) => {
      phone.turn = hear;
      return () => (phone.turn = null);
    },
  },
}));

beforeEach(() => {
  phone.turn = null;
  vi.spyOn(console, 'log').mockImplementation(() => {});
});

it('gives true north where the phone knows it, else magnetic north, and forgets both when it is not needed', async () => {
  const { result, rerender } = renderHook(({ active }) => useHeading(active), { initialProps: { active: true } });
  await act(async () => phone.answer(true));
  act(() => phone.turn!({ trueDeg: 0, magneticDeg: 8, accuracy: 2 }));
  expect(result.current).toEqual({ deg: 0, trueNorth: true, calibrated: true });
  act(() => phone.turn!({ trueDeg: null, magneticDeg: 87, accuracy: 1 }));
  expect(result.current).toEqual({ deg: 87, trueNorth: false, calibrated: false });
  rerender({ active: false });
  expect([result.current, phone.turn]).toEqual([HEADING_UNKNOWN, null]);
});

it('watches nothing without the permission, nor for a screen that has gone before the phone answers', async () => {
  renderHook(() => useHeading(true));
  await act(async () => phone.answer(false));
  const { unmount } = renderHook(() => useHeading(true));
  unmount();
  await act(async () => phone.answer(true));
  expect(phone.turn).toBeNull();
});
