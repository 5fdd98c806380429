import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type FixSource, RunRecorder, type SourceFix } from './trackRunRecorder';

beforeEach(() => void vi.useFakeTimers({ now: 1_000_000 }));
afterEach(() => void vi.useRealTimers());

const source = (ok: boolean): FixSource => ({ start: async () => ({ ok }), stop: vi.fn() });

it('keeps the fixes that say something new', async () => {
  const onUpdate = vi.fn();
  const recorder = new RunRecorder();
  expect(await recorder.start(source(true), onUpdate)).toEqual({ ok: true });
  const at = (ms: number, fix: SourceFix) => {
    vi.setSystemTime(1_000_000 + ms);
    recorder.handle(fix);
  };
  at(0, { lat: 43, lon: 142, alt: 800, accuracy: 10, speed: null });
  at(500, { lat: 43, lon: 142 });
  at(600, { lat: 43.001, lon: 142, alt: null });
  at(2000, { lat: 43.001, lon: 142, accuracy: 31 });
  at(2000, { lat: null, lon: 142 });
  at(2000, { lat: 43.001, lon: 142, accuracy: 30 });
  expect(recorder.fixes.map(({ t }) => t - 1_000_000)).toEqual([0, 600, 2000]);
  expect(onUpdate).toHaveBeenCalledTimes(3);
  expect(recorder.liveStats().durationS).toBe(2);
  expect(recorder.stop(source(true))).toHaveLength(3);
  expect(recorder.recording).toBe(false);
});

it('is not recording after a failed start', async () => {
  const recorder = new RunRecorder();
  expect(await recorder.start(source(false))).toEqual({ ok: false });
  expect(recorder.recording).toBe(false);
  await expect(recorder.start({ start: () => Promise.reject(new Error('no receiver')), stop: vi.fn() })).rejects.toThrow('no receiver');
  expect(recorder.recording).toBe(false);
});
