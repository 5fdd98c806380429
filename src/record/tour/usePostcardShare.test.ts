import { act, renderHook } from '@testing-library/react';
import type Svg from 'react-native-svg';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { exportTourPostcard } from '@/plan/exports/tourExports';
import { dialogs } from '@/platform/dialogs';
import { drawPng } from '@/platform/drawing';
import type { Track } from '@/recording/track/trackTypes';
import { usePostcardShare } from './usePostcardShare';

vi.mock('@/platform/drawing', () => ({ drawPng: vi.fn() }));
vi.mock('@/platform/dialogs', () => ({ dialogs: { tell: vi.fn(async () => {}) } }));
vi.mock('@/plan/exports/tourExports', () => ({ exportTourPostcard: vi.fn(async () => true) }));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.clearAllMocks();
});

it('gives up on a drawing that never comes, and can be asked again', async () => {
  const { result } = renderHook(() => usePostcardShare({ startedAt: 5, areaName: 'Yotei' } as Track));
  result.current.drawing.current = {} as Svg;
  vi.mocked(drawPng).mockReturnValueOnce(new Promise(() => {}));

  await act(async () => {
    void result.current.share();
    void result.current.share();
    await vi.advanceTimersByTimeAsync(7999);
  });
  expect(drawPng).toHaveBeenCalledExactlyOnceWith({}, 1080, 1320);
  expect(result.current.busy).toBe(true);
  await act(() => vi.advanceTimersByTimeAsync(1));
  expect(dialogs.tell).toHaveBeenCalledOnce();
  expect(result.current.busy).toBe(false);

  vi.mocked(drawPng).mockResolvedValueOnce('png');
  await act(() => result.current.share());
  expect(exportTourPostcard).toHaveBeenCalledExactlyOnceWith('png', 5, 'Yotei');
  expect(dialogs.tell).toHaveBeenCalledOnce();
});
