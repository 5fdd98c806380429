import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { haptics } from '@/platform/haptics';
import { HoldButton } from './HoldButton';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function draw() {
  const onComplete = vi.fn();
  const button = (disabled = false) => <HoldButton label="Finish" hint="Hold" tint="red" onComplete={onComplete} disabled={disabled} />;
  const { rerender, unmount } = render(button());
  return { onComplete, unmount, disable: () => rerender(button(true)) };
}
const press = () => fireEvent.keyDown(screen.getByRole('button'), { key: 'Enter' });
const release = () => fireEvent.keyUp(screen.getByRole('button'), { key: 'Enter' });
const wait = (ms: number) => act(() => void vi.advanceTimersByTime(ms));

it('acts once after the whole time, and not a moment before', () => {
  const firm = vi.spyOn(haptics, 'firm');
  const { onComplete } = draw();
  press();
  wait(599);
  release();
  wait(5000);
  expect(onComplete).not.toHaveBeenCalled();

  press();
  wait(600);
  expect([onComplete.mock.calls.length, firm.mock.calls.length]).toEqual([1, 1]);
  wait(5000);
  release();
  expect(onComplete).toHaveBeenCalledTimes(1);
});

it.each(['unmount', 'disable'] as const)('gives up when the button goes or may no longer act: %s', (end) => {
  const drawn = draw();
  press();
  wait(300);
  drawn[end]();
  wait(5000);
  expect(drawn.onComplete).not.toHaveBeenCalled();
});
