import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { Text } from 'react-native';
import { afterEach, expect, it, vi } from 'vitest';
import { PeakMap } from './PeakMap';

const network = vi.hoisted(() => ({ isDown: true }));
vi.mock('./FieldMap2D', () => ({
  get NativeFieldMap2D() {
    if (network.isDown) throw new Error('the renderer did not arrive');
    return () => <Text>a map</Text>;
  },
}));

afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

it('fetches a renderer that did not arrive again on Reload', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  vi.useFakeTimers();
  render(<PeakMap {...({ view: '2d' } as ComponentProps<typeof PeakMap>)} />);
  for (let heal = 0; heal < 4; heal++) await act(() => vi.advanceTimersByTimeAsync(400));
  const reload = screen.getByRole('button', { name: /Reload/ });

  network.isDown = false;
  fireEvent.click(reload);
  await act(() => vi.advanceTimersByTimeAsync(10));
  expect(screen.getByText('a map')).toBeTruthy();
});
