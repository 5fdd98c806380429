import { useCallback, useEffect, useRef, useState } from 'react';
import { request } from '@/platform/http';
import { tilePackStatus } from '@/terrain/packs/tilePackStore';
import { GSI } from './baseStyles';

const AGAIN_MS = 15_000;
/** Through a signal that is slower than this no picture comes either, and a black map needs a word. */
const SLOWEST_MS = 6000;

/**
 * Whether the flat map stays without pictures: the web gives none, and the peak has no offline map. The renderer does not tell.
 * `lookAgain` is for moments in which the user looks for them.
 */
export function useImagesMissing(areaId: string, shown: boolean): { missing: boolean; lookAgain: () => void } {
  const [missing, setMissing] = useState(false);
  const [look, setLook] = useState(0);
  const lookedAt = useRef(0);

  const lookAgain = useCallback(() => {
    if (Math.abs(Date.now() - lookedAt.current) >= AGAIN_MS) setLook((last) => last + 1);
  }, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: every new look asks again
  useEffect(() => {
    if (!shown) return;
    let wanted = true;
    lookedAt.current = Date.now();
    areImagesMissing(areaId).then((answer) => wanted && setMissing(answer));
    return () => {
      wanted = false;
    };
  }, [areaId, shown, look]);

  useEffect(() => {
    if (!missing || !shown) return;
    const timer = setInterval(lookAgain, AGAIN_MS);
    return () => clearInterval(timer);
  }, [missing, shown, lookAgain]);

  return { missing: missing && shown, lookAgain };
}

async function areImagesMissing(areaId: string): Promise<boolean> {
  try {
    // Only the head of the smallest picture: nothing but the way there is of interest.
    const { ok } = await request(`${GSI}/seamlessphoto/2/3/1.jpg`, {
      method: 'HEAD',
      headers: { 'cache-control': 'no-cache' },
      idleMs: SLOWEST_MS,
    });
    if (ok) return false;
  } catch {
    // The offline map decides.
  }
  return (await tilePackStatus(areaId)) === null;
}
