import { useRef, useState } from 'react';
import type Svg from 'react-native-svg';
import { exportTourPostcard } from '@/plan/exports/tourExports';
import { dialogs } from '@/platform/dialogs';
import { drawPng } from '@/platform/drawing';
import type { Track } from '@/recording/track/trackTypes';
import { useText } from '@/ui/hooks';
import { TOUR_REPORT_COPY } from './copy';
import { POSTCARD_PX } from './TourTrace';

const DRAWING_TIMEOUT_MS = 8000;

/** Shares the postcard whose drawing the ref holds; one share at a time. */
export function usePostcardShare({ startedAt, areaName }: Track) {
  const say = useText();
  const drawing = useRef<Svg>(null);
  const [busy, setBusy] = useState(false);
  // A second tap comes before the button is drawn as busy.
  const inFlight = useRef(false);

  async function share(): Promise<void> {
    if (!drawing.current || inFlight.current) return;
    inFlight.current = true;
    setBusy(true);
    try {
      const png = await inTime(drawPng(drawing.current, POSTCARD_PX.width, POSTCARD_PX.height));
      if (!(await exportTourPostcard(png, startedAt, areaName))) throw new Error('postcard-not-shared');
    } catch {
      void dialogs.tell(say(TOUR_REPORT_COPY.shareFail));
    } finally {
      inFlight.current = false;
      setBusy(false);
    }
  }
  return { drawing, busy, share };
}

function inTime(picture: Promise<string>): Promise<string> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => reject(new Error('postcard-render-timeout')), DRAWING_TIMEOUT_MS);
    picture.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
