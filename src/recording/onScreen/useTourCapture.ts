import { useEffect, useState } from 'react';
import type { ValueStore } from '@/core/store';
import type { TourCapture } from './tourCapture';
import { TourCaptureController } from './tourCaptureController';

/** The running recording, for the one screen that shows it. Without the screen the recording goes on. */
export function useTourCapture(): ValueStore<TourCapture> {
  const [capture] = useState(() => new TourCaptureController());
  useEffect(() => capture.mount(), [capture]);
  return capture.view;
}
