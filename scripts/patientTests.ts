import { configure } from '@testing-library/dom';
import { vi } from 'vitest';

// What a test waits for may take long on a busy machine. The limit is there to end a wait that is in vain.
const LIMIT_MS = 50_000;

configure({ asyncUtilTimeout: LIMIT_MS });

const { waitFor } = vi;
vi.waitFor = (callback, options) =>
  waitFor(callback, { timeout: LIMIT_MS, ...(typeof options === 'number' ? { timeout: options } : options) });
