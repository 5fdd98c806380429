import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { ErrorBoundary } from './ErrorBoundary';

let failing = false;

function Note() {
  const [text, setText] = useState('');
  if (failing) throw new Error('lost the map');
  return <input value={text} onChange={(event) => setText(event.target.value)} />;
}

const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms));
const reload = () => screen.queryByText('再読み込み · Reload');

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => {
  cleanup();
  failing = false;
  vi.restoreAllMocks();
  vi.useRealTimers();
});

it('draws a part that failed once afresh, and then leaves it and what was typed in peace', () => {
  failing = true;
  render(
    <ErrorBoundary>
      <Note />
    </ErrorBoundary>,
  );
  expect(screen.queryByRole('textbox')).toBeNull();
  failing = false;
  wait(350);
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'cornice on the east ridge' } });
  wait(60_000);
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('cornice on the east ridge');
});

it('asks the user after three heals, and starts over when told to', () => {
  failing = true;
  render(
    <ErrorBoundary>
      <Note />
    </ErrorBoundary>,
  );
  for (let heal = 1; heal <= 3; heal++) {
    expect(reload()).toBeNull();
    wait(350);
  }
  fireEvent.click(reload()!);
  expect(reload()).toBeNull();
  failing = false;
  wait(350);
  expect(screen.getByRole('textbox')).toBeTruthy();
});

it('counts failures that follow each other within seconds', () => {
  const { rerender } = render(<ErrorBoundary />);
  const draw = () =>
    rerender(
      <ErrorBoundary>
        <Note />
      </ErrorBoundary>,
    );
  for (let heal = 1; heal <= 3; heal++) {
    failing = true;
    draw();
    failing = false;
    wait(350);
    wait(2000);
  }
  failing = true;
  draw();
  expect(reload()).toBeTruthy();
});
