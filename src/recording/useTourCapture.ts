import { useEffect, useState, useSyncExternalStore } from 'react';
import { TourCaptureController } from './capture';
import type { TourCapture } from './tourCapture';

/** The running recording, for the one screen that shows it. Without the screen the recording goes on. */
export function useTourCapture(): TourCapture {
  const [capture] = useState(() => new TourCaptureController());
  useEffect(() => capture.mount(), [capture]);
  return useSyncExternalStore(capture.view.subscribe, capture.view.get);
}
