import { heightM } from '../land/height';
import { type Handler, json } from '../reply';

const MOST_POINTS = 100;

export const elevation: Handler = ({ query }) => {
  const [lats, lons] = ['latitude', 'longitude'].map((name) => query.get(name)?.split(',').map(Number) ?? []) as [number[], number[]];
  if (lats.length !== lons.length || lats.length > MOST_POINTS) return json({ error: true, reason: 'up to 100 points at a time' }, 400);
  return json({ elevation: lats.map((lat, i) => Math.round(heightM(lat, lons[i]!))) });
};
