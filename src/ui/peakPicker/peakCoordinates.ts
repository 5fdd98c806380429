import { type Box, isInBox } from '@/core/geo';

/** Where peaks can be added: Hokkaido with its islands. */
const HOKKAIDO: Box = [139.3, 41.3, 146, 45.6];

/**
 * A typed coordinate, or null. A unit may follow the number; a further figure may not, since "43,66" or "43 39 51" would
 * otherwise be taken for 43 and put the peak a hundred kilometres away.
 */
export function readDegrees(text: string): number | null {
  // Japanese keyboards also type full-width figures.
  const [, degrees, rest = ''] = /^\s*([+-]?(?:\d+\.?\d*|\.\d+))(.*)$/s.exec(text.normalize('NFKC')) ?? [];
  return degrees === undefined || /\d/.test(rest) ? null : Number(degrees);
}

export const isInHokkaido = (lon: number, lat: number): boolean => isInBox(HOKKAIDO, lon, lat);
