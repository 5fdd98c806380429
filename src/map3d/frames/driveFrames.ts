import { appState } from '@/platform/appState';
import type { Undo } from '@/platform/undo';
import {
  cameraMotion,
  cosmeticMotion,
  INERTIA_EPS,
  introSpin,
  orbit,
  orbitVel,
  panVel,
  sunViewAnim,
  zoomAnim,
} from '../camera/cameraState';
import { dawn } from '../sky/dawn';
import { decideFrame, type FrameDecision } from './frameDecision';
import { invalidateMapFrame, mapCosmeticIdleMs, subscribeMapFrameInvalidation } from './invalidation';

/** After a stall the scene goes on from where it was, not from where it would be. */
const LONGEST_STEP_MS = 100;

type Context = { getError?: () => unknown } | null | undefined;

/** The phone gives no word of a lost context: its calls then answer nothing. */
export function glContextGone(context: Context): boolean {
  try {
    return typeof context?.getError?.() !== 'number';
  } catch {
    return true;
  }
}

/**
 * Draws the scene when something asks for it or moves, and rests otherwise. `advance` draws one picture at a scene time in
 * seconds.
 */
export function driveFrames(advance: (clockS: number) => void, context: Context, onFailure: (reason: unknown) => void): Undo {
  let alive = true;
  let request: number | null = null;
  let dirty = true;
  let parked = true;
  let focused = false;
  let seenVisibility = false;
  let resumed = false;
  let lastFrameMs = Number.NEGATIVE_INFINITY;
  /** Null after a rest, so that the time it took does not count. */
  let lastTickMs: number | null = null;
  let clockS = 0;

  function decide(nowMs: number, sinceLastFrameMs: number): FrameDecision {
    const decision = decideFrame({
      focused,
      dragging: orbit.drag,
      inertia: [orbitVel.az, orbitVel.pol, panVel.x, panVel.z].some((speed) => Math.abs(speed) >= INERTIA_EPS),
      animators: zoomAnim.active || sunViewAnim.active || cameraMotion.focusEasing || cameraMotion.following || !dawn.revealed,
      introAutoSpin: {
        touched: orbit.touched,
        elapsedMs: Math.max(0, nowMs - introSpin.startedAtMs),
        rotatedRad: introSpin.rotatedRad,
      },
      cosmeticsVisible: cosmeticMotion.clouds || cosmeticMotion.snowfall || cosmeticMotion.gpsPulse,
      idleMs: mapCosmeticIdleMs(nowMs),
      dirty,
      sinceLastFrameMs,
    });
    cosmeticMotion.active = decision.cosmeticsActive;
    return decision;
  }

  function schedule(): void {
    if (!alive || request !== null) return;
    if (parked) lastTickMs = null;
    parked = false;
    request = requestAnimationFrame(tick);
  }

  function park(): void {
    if (parked) return;
    parked = true;
    lastTickMs = null;
    cosmeticMotion.active = false;
  }

  const goOn = ({ keepAlive }: FrameDecision): void => (keepAlive || (dirty && focused) ? schedule() : park());

  function tick(nowMs: number): void {
    request = null;
    if (!alive) return;
    const decision = decide(nowMs, nowMs - lastFrameMs);
    if (!decision.render) {
      goOn(decision);
      return;
    }
    dirty = false;
    clockS += lastTickMs === null ? 0 : Math.min(LONGEST_STEP_MS, Math.max(0, nowMs - lastTickMs)) / 1000;
    lastTickMs = nowMs;
    lastFrameMs = nowMs;
    try {
      advance(clockS);
      if (resumed) console.log('[judge] map-frame-resume');
      resumed = false;
    } catch (reason) {
      const gone = glContextGone(context);
      console.log(gone ? '[judge] map-frame-dropped gl-context-gone' : '[judge] map-frame-error gl=alive');
      alive = false;
      onFailure(reason);
    }
    goOn(decide(nowMs, 0));
  }

  function onVisibility(visible: boolean): void {
    if (visible === focused && seenVisibility) return;
    focused = visible;
    if (visible) {
      resumed = seenVisibility;
      invalidateMapFrame({ resumeCosmetics: true });
    } else {
      if (request !== null) cancelAnimationFrame(request);
      request = null;
      park();
    }
    seenVisibility = true;
  }

  const stopHearing = subscribeMapFrameInvalidation(() => {
    dirty = true;
    schedule();
  });
  const stopWatching = appState.onChange(onVisibility);
  onVisibility(appState.inForeground());

  return () => {
    alive = false;
    cosmeticMotion.active = false;
    stopHearing();
    stopWatching();
    if (request !== null) cancelAnimationFrame(request);
  };
}
