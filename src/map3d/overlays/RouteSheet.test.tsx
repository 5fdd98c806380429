import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import type { RoutePoint } from '@/core/route';
import { listHeight, RouteSheet } from './RouteSheet';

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

it.each([
  ['all sections, where they have room', 3, 132, 132],
  ['half a section at the end of a longer list', 4, 132, 110],
  ['half a section more, where it has room', 4, 170, 154],
  ['a whole section, where there is hardly room for one', 4, 50, 50],
])('shows %s', (_, sections, room, height) => expect(listHeight(sections, room)).toBe(height));
