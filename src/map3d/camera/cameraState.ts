/**
 * What changes from frame to frame. Gestures and commands write these records in place, the camera rig advances them in
 * every drawn frame. Nobody is told of a change: who makes one that can be seen also calls `invalidateMapFrame`.
 *
 * Angles are radians, lengths metres in the terrain frame (x east, y up, z south, from the middle of the terrain). The
 * records outlive the view, so that it can continue where it was.
 */

export type ScenePoint = { x: number; y: number; z: number };

/** A gesture or command keeps the tilt within these, straight overhead being 0. */
export const POL_MIN = 0.15;
export const POL_MAX = 1.45;
export const DIST_MAX = 2.4;
/** How far the look-at point may leave the middle, in terrain radii. */
export const PAN_MAX_R = 1.5;

export const orbit = {
  /** 0 looks from the south, π/2 from the east. Whole turns add up. */
  az: 0.6,
  pol: 0.85,
  /** In units of 2.3 terrain radii. */
  dist: 1,
  /** The closest zoom that the terrain's resolution bears. */
  distMin: 0.35,
  /** A finger is on the view. */
  drag: false,
  /** The user has moved the camera since it last started afresh. */
  touched: false,
};

/** Radians a second. */
export const orbitVel = { az: 0, pol: 0 };
/** From the focus to what the camera looks at. */
export const panOffset = { x: 0, z: 0 };
/** Metres a second. */
export const panVel = { x: 0, z: 0 };

/** `t` runs from 0 to 1. */
export const zoomAnim = { active: false, from: 1, to: 1, t: 0 };
export const sunViewAnim = { active: false, fromAz: 0, toAz: 0, fromPol: 0, toPol: 0, t: 0 };
/** The slow turn of a view that nobody has touched yet; it began on the clock of `performance.now()`. */
export const introSpin = { startedAtMs: Number.NEGATIVE_INFINITY, rotatedRad: 0 };

/** What the camera was sent to; without it the middle of the terrain. */
export const focus: { target: ScenePoint | null } = { target: null };
/** Where a scene point lies on the screen: x and y from -1 to 1, z above 1 for what the camera cannot see. */
export const pick: { project: ((point: ScenePoint) => ScenePoint) | null } = { project: null };
export const cameraMotion = {
  /** What the camera looks at is on its way to the focus. */
  focusEasing: false,
  following: false,
};
export const touchIds = new Set<number>();

/** What would move by itself. `active` is the frame driver's word that it may. */
export const cosmeticMotion = { clouds: false, snowfall: false, gpsPulse: false, active: false };

/** What is left of a speed after a sixtieth of a second. */
export const INERTIA_DAMP = 0.95;
export const PAN_DAMP = 0.88;
/** Slower than this is standing still. */
export const INERTIA_EPS = 0.0005;
/** Metres a dp of finger motion, for each unit of distance and metre of radius. */
export const PAN_K = 0.0021;
/** How much of the fingers' speed stays when they lift. */
export const PAN_INERTIA = 0.3;
