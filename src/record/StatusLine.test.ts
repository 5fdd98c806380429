import { expect, it } from 'vitest';
import { sayIn } from '@/core/text/text';
import { type CaptureState, IDLE_CAPTURE } from '@/recording/onScreen/tourCapture';
import { statusOf } from './StatusLine';

const ACC = { ...IDLE_CAPTURE.acc, n: 1 };

const cases: [Partial<CaptureState>, RegExp | null][] = [
  [{ silentS: 59 }, null],
  [{ silentS: 179 }, /^No GPS fix coming in · 2 min$/],
  [{ silentS: null }, /^Looking for GPS/],
  [{ silentS: 0, acc: IDLE_CAPTURE.acc }, /^Looking for GPS/],
  [{ silentS: 0, acc: IDLE_CAPTURE.acc, lacksPlayServices: true }, /^No position: Google Play/],
  [{ silentS: 0, lacksPlayServices: true }, null],
  [{ silentS: 90, serviceDown: true }, /^Location service did not start/],
  [{ serviceDown: true, paused: true }, /^Track capture is paused/],
  [{ paused: true, autoPaused: true }, /^Back near the start point · paused · Walking away/],
  [{ paused: true, autoEndPending: true }, null],
  [{ paused: true, autoEndPending: true, writeFailed: true }, /^GPS points could not be saved/],
];

it.each(cases)('says the one thing that matters most: %o', (state, text) => {
  const said = statusOf({ ...IDLE_CAPTURE, recording: true, acc: ACC, ...state }, sayIn('en'))?.text ?? null;
  if (text) expect(said).toMatch(text);
  else expect(said).toBeNull();
});
