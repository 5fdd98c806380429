import { AREAS } from '@/core/areas/areas';
import { nowMs } from '../clock';
import { centerOf, tourAt } from '../tour';
import { lengthM, type Memo, type SharedTour } from './records';

// What other people have published before anybody tries the app here.

const HOUR_MS = 3_600_000;
const seedId = (kind: number, n: number) => `00000000-0000-4000-800${kind}-${String(n).padStart(12, '0')}`;

/** On every peak somebody was this morning. */
export const seededMemos = (): Memo[] =>
  AREAS.map(({ id: areaId, center: [lon, lat] }, i) => ({
    id: seedId(1, i),
    owner: null,
    areaId,
    category: 'trail',
    body: '登山口の駐車場は除雪済み。林道の橋に雪庇あり、右側を一人ずつ。 / Car park cleared. Cornice on the bridge: keep right, one at a time.',
    lat: lat + 0.004,
    lon: lon + 0.003,
    observedAt: nowMs() - 5 * HOUR_MS,
    photoId: null,
    publicName: 'Sora',
  }));

let yotei: SharedTour | null = null;

export function seededTours(): SharedTour[] {
  yotei ??= tourOnYotei();
  return yotei ? [yotei] : [];
}

function tourOnYotei(): SharedTour | null {
  const startedAt = nowMs() - 50 * HOUR_MS;
  const center = centerOf('yotei');
  const points = (center && tourAt(center))?.map(({ afterS, latitude, longitude, altitude }) => ({
    lat: latitude,
    lon: longitude,
    ele: Math.round(altitude),
    t: startedAt + 1000 * afterS,
  }));
  if (!points) return null;
  return {
    id: seedId(2, 1),
    owner: null,
    title: '羊蹄山 真狩から / Yotei from Makkari',
    description: '風は弱く、上部は硬め。 / Little wind, firm snow high up.',
    publicName: 'Sora',
    areaId: 'yotei',
    startedAt,
    endedAt: points.at(-1)!.t,
    distanceM: lengthM(points),
    points,
  };
}
