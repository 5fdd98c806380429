import { afterEach, beforeEach, vi } from 'vitest';
import { resetSituation } from '../../sandbox/situation';

/** Lets each test of a file begin on 15 January 2025 at 10:20 in Japan, in fair weather. */
export function startOnWinterMorning(): void {
  beforeEach(() => {
    vi.useFakeTimers({ now: Date.parse('2025-01-15T01:20:00Z'), toFake: ['Date'] });
  });
  afterEach(() => {
    vi.useRealTimers();
    resetSituation();
  });
}
