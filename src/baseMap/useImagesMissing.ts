import { useEffect, useState } from 'react';
import { request } from '@/platform/http';
import { tilePackStatus } from '@/terrain/packs/tilePackStore';
import { GSI } from './baseStyles';

const AGAIN_MS = 15_000;
/** Through a signal that is slower than this no picture comes either, and a black map needs a word. */
const SLOWEST_MS = 6000;

/**
 * Whether the flat map opened without a source of pictures: the web gives none, and the peak has no offline map. The renderer
 * does not tell, and may still show some of an earlier day. While they are missing they are looked for again. Once they are
 * there nobody looks any more: the map keeps what it shows.
 */
export function useImagesMissing(areaId: string, shown: boolean): boolean {
  const [missing, setMissing] = useState(false);
  useEffect(() => {
    if (!shown) return;
    let wanted = true;
    let timer: ReturnType<typeof setTimeout>;
    async function look() {
      const answer = await areImagesMissing(areaId);
      if (!wanted) return;
      setMissing(answer);
      if (answer) timer = setTimeout(look, AGAIN_MS);
    }
    void look();
    return () => {
      wanted = false;
      clearTimeout(timer);
      setMissing(false);
    };
  }, [areaId, shown]);
  return missing;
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
