import { useEffect } from 'react';
import type { Quality } from '@/core/stores';
import { useQuality } from '@/ui/hooks';

/** Late enough not to be in the way of the first picture. */
const AFTER_MS = 2500;

let lastLogged: Quality | null = null;

/** Writes down in which quality maps are drawn: once, and again when it changes. */
export function useQualityLog(): void {
  const quality = useQuality();
  useEffect(() => {
    if (quality === lastLogged) return;
    const timer = setTimeout(() => {
      lastLogged = quality;
      console.log(`[judge] tier ${quality}`);
    }, AFTER_MS);
    return () => clearTimeout(timer);
  }, [quality]);
}
