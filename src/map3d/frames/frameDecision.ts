export const TARGET_FPS = 30;
export const DRAG_FPS = 60;
/** A display refresh may come this much early. */
export const FRAME_SLACK_MS = 2;
export const FRAME_MIN_MS = 1000 / TARGET_FPS - FRAME_SLACK_MS;
export const DRAG_FRAME_MIN_MS = 1000 / DRAG_FPS - FRAME_SLACK_MS;
/** Clouds, snow and the position's pulse stand still after this time without a touch or a change. */
export const COSMETIC_IDLE_MS = 5000;

export const INTRO_AUTO_SPIN_RAD_S = 0.072;
export const INTRO_AUTO_SPIN_MAX_MS = 20_000;
export const INTRO_AUTO_SPIN_MAX_RAD = 2 * Math.PI;

export type IntroSpinProgress = { touched: boolean; elapsedMs: number; rotatedRad: number };

export type FrameInput = {
  /** The app is in front. */
  focused: boolean;
  dragging: boolean;
  inertia: boolean;
  animators: boolean;
  introAutoSpin: IntroSpinProgress;
  cosmeticsVisible: boolean;
  idleMs: number;
  /** Something has changed since the last frame. */
  dirty: boolean;
  sinceLastFrameMs: number;
};

export type FrameDecision = {
  render: boolean;
  /** Look again at the next display refresh, even if nothing changes until then. */
  keepAlive: boolean;
  fps: number;
  cosmeticsActive: boolean;
};

export const introAutoSpinActive = ({ touched, elapsedMs, rotatedRad }: IntroSpinProgress): boolean =>
  !touched && elapsedMs < INTRO_AUTO_SPIN_MAX_MS && rotatedRad < INTRO_AUTO_SPIN_MAX_RAD;

/** Whether to draw at this display refresh. A still picture costs nothing. */
export function decideFrame(input: FrameInput): FrameDecision {
  if (!input.focused) return { render: false, keepAlive: false, fps: 0, cosmeticsActive: false };
  const cosmeticsActive = input.cosmeticsVisible && input.idleMs < COSMETIC_IDLE_MS;
  const moving = input.inertia || input.animators || (!input.dragging && introAutoSpinActive(input.introAutoSpin));
  if (input.dragging) {
    return { render: input.sinceLastFrameMs >= DRAG_FRAME_MIN_MS, keepAlive: true, fps: DRAG_FPS, cosmeticsActive };
  }
  if (moving || cosmeticsActive) {
    return { render: input.sinceLastFrameMs >= FRAME_MIN_MS, keepAlive: true, fps: TARGET_FPS, cosmeticsActive };
  }
  return { render: input.dirty, keepAlive: false, fps: 0, cosmeticsActive };
}
