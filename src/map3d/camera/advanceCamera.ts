import { clamp } from '@/core/numbers';
import { INTRO_AUTO_SPIN_MAX_RAD, INTRO_AUTO_SPIN_RAD_S, introAutoSpinActive } from '../frames/frameDecision';
import type { GroundHeight } from '../terrain/terrainFrame';
import { orbitRadiusM } from '../terrain/viewGeometry';
import {
  cameraMotion,
  focus,
  INERTIA_DAMP,
  INERTIA_EPS,
  introSpin,
  orbit,
  orbitVel,
  PAN_DAMP,
  PAN_MAX_R,
  POL_MAX,
  POL_MIN,
  panOffset,
  panVel,
  type ScenePoint,
  sunViewAnim,
  zoomAnim,
} from './cameraState';

const SUN_VIEW_S = 1.1;
const ZOOM_S = 0.25;
/** Of the way to the focus, in each drawn frame. */
const FOCUS_EASING = 0.12;
/** The camera's own tilt, which keeps the horizon in the picture. */
const TILT_MIN = 0.18;
const TILT_MAX = 1.4;
const LIFT_R = 0.25;
const CLEARANCE_M = 25;

/** What the camera looks at while it has no focus. */
export const defaultLook = (radiusM: number): ScenePoint => ({ x: 0, y: 0.12 * radiusM, z: 0 });

/** Moves the shared camera on by the time of one frame. `look` is the point that follows the focus. */
export function advanceCamera(look: ScenePoint, radiusM: number, dtS: number, nowMs: number): void {
  if (!orbit.drag) {
    spin(dtS, nowMs);
    glide(dtS, radiusM);
  }
  if (sunViewAnim.active) {
    sunViewAnim.t += dtS / SUN_VIEW_S;
    const s = Math.min(1, sunViewAnim.t);
    const eased = s * s * (3 - 2 * s);
    orbit.az = sunViewAnim.fromAz + (sunViewAnim.toAz - sunViewAnim.fromAz) * eased;
    orbit.pol = sunViewAnim.fromPol + (sunViewAnim.toPol - sunViewAnim.fromPol) * eased;
    sunViewAnim.active = s < 1;
  }
  if (zoomAnim.active) {
    zoomAnim.t += dtS / ZOOM_S;
    const s = Math.min(1, zoomAnim.t);
    orbit.dist = zoomAnim.from + (zoomAnim.to - zoomAnim.from) * (1 - (1 - s) ** 3);
    zoomAnim.active = s < 1;
  }
  follow(look, focus.target ?? defaultLook(radiusM), Math.max(0.05, 0.0001 * radiusM));
}

function spin(dtS: number, nowMs: number): void {
  const { startedAtMs, rotatedRad } = introSpin;
  if (!introAutoSpinActive({ touched: orbit.touched, elapsedMs: Math.max(0, nowMs - startedAtMs), rotatedRad })) return;
  const step = Math.min(INTRO_AUTO_SPIN_RAD_S * dtS, INTRO_AUTO_SPIN_MAX_RAD - rotatedRad);
  orbit.az += step;
  introSpin.rotatedRad += step;
}

const slowed = (speed: number, damp: number, dtS: number): number => {
  const next = speed * damp ** (60 * dtS);
  return Math.abs(next) < INERTIA_EPS ? 0 : next;
};

function glide(dtS: number, radiusM: number): void {
  orbit.az += orbitVel.az * dtS;
  const pol = orbit.pol + orbitVel.pol * dtS;
  if (orbitVel.pol !== 0) orbit.pol = clamp(pol, POL_MIN, POL_MAX);
  if (orbit.pol !== pol) orbitVel.pol = 0;
  orbitVel.az = slowed(orbitVel.az, INERTIA_DAMP, dtS);
  orbitVel.pol = slowed(orbitVel.pol, INERTIA_DAMP, dtS);

  const mostM = PAN_MAX_R * radiusM;
  for (const axis of ['x', 'z'] as const) {
    const offset = panOffset[axis] + panVel[axis] * dtS;
    panOffset[axis] = clamp(offset, -mostM, mostM);
    if (panOffset[axis] !== offset) panVel[axis] = 0;
    panVel[axis] = slowed(panVel[axis], PAN_DAMP, dtS);
  }
}

function follow(look: ScenePoint, target: ScenePoint, nearM: number): void {
  const away = () => Math.hypot(target.x - look.x, target.y - look.y, target.z - look.z);
  if (away() > nearM) {
    look.x += (target.x - look.x) * FOCUS_EASING;
    look.y += (target.y - look.y) * FOCUS_EASING;
    look.z += (target.z - look.z) * FOCUS_EASING;
  }
  cameraMotion.focusEasing = away() > nearM;
  if (!cameraMotion.focusEasing) Object.assign(look, { x: target.x, y: target.y, z: target.z });
}

/** Writes where the camera stands, and at what it looks: the closer it comes, the more at the ground itself. */
export function placeCamera(look: ScenePoint, radiusM: number, groundAt: GroundHeight, position: ScenePoint, lookAt: ScenePoint): void {
  lookAt.x = look.x + panOffset.x;
  lookAt.z = look.z + panOffset.z;
  const far = clamp((orbit.dist - orbit.distMin) / (1 - orbit.distMin), 0, 1);
  lookAt.y = far * look.y + (1 - far) * groundAt(lookAt.x, lookAt.z);

  const awayM = orbitRadiusM(radiusM, orbit.dist);
  const tilt = clamp(orbit.pol, TILT_MIN, TILT_MAX);
  position.x = lookAt.x + Math.sin(orbit.az) * Math.sin(tilt) * awayM;
  position.z = lookAt.z + Math.cos(orbit.az) * Math.sin(tilt) * awayM;
  const y = lookAt.y + Math.cos(tilt) * awayM + LIFT_R * radiusM * orbit.dist;
  position.y = Math.max(y, groundAt(position.x, position.z) + CLEARANCE_M);
}
