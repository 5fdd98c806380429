import type { BakedRun } from '@/core/route';
import { pick } from '../camera/cameraState';

/** How far from a route a tap may be, as a share of half the view. */
const REACH = 0.12;
const SAMPLES = 48;

/** The route nearest to a tap; null when none is near. The place is given as on the camera's picture, -1 to 1, y up. */
export function pickRoute(runs: readonly BakedRun[], x: number, y: number, vexag: number): number | null {
  const { project } = pick;
  if (!project) return null;
  let nearest: number | null = null;
  let nearestAway = REACH;
  runs.forEach(({ points }, index) => {
    for (let i = 0; i < points.length; i += Math.max(1, Math.floor(points.length / SAMPLES))) {
      const [east, up, south] = points[i]!;
      const shown = project({ x: east, y: up * vexag, z: south });
      const away = Math.hypot(shown.x - x, shown.y - y);
      if (shown.z > 1 || away >= nearestAway) continue;
      nearest = index;
      nearestAway = away;
    }
  });
  return nearest;
}
