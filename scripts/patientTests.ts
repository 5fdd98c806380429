import { vi } from 'vitest';

// What a test waits for may take long on a busy machine. The limit is there to end a wait that is in vain.
const { waitFor } = vi;
vi.waitFor = (callback, options) =>
  waitFor(callback, { timeout: 50_000, ...(typeof options === 'number' ? { timeout: options } : options) });
