import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { RoutePoint } from '@/core/route';
import { RouteSheet } from './RouteSheet';

afterEach(cleanup);

it.each([
  ['folds where it covers the middle of the map', true, 'false'],
  ['stays open below the buttons', false, 'true'],
])('a pressed section is shown, and the sheet %s', (_, besideColumn, expanded) => {
  const points = Array.from({ length: 40 }, (_, i): RoutePoint => [0, 1000 - 20 * i, 40 * i]);
  const onSection = vi.fn();
  const layout = { bottom: 150, mostHeight: 200, besideColumn, onHeight() {} };
  render(
    <RouteSheet
      run={{ name: 'South face', points }}
      lowestM={300}
      danger={0}
      rose={null}
      note={null}
      {...layout}
      onSection={onSection}
      onClose={() => {}}
    />,
  );
  const title = screen.getByRole('button', { name: 'South face' });
  fireEvent.click(title);
  fireEvent.click(screen.getByText(/^1\. 27° S/));
  expect(onSection).toHaveBeenCalledOnce();
  expect(title.getAttribute('aria-expanded')).toBe(expanded);
});
