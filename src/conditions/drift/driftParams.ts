/** Names the model in cache keys and files: it changes with whatever changes the results. */
export const WIND_DRIFT_VERSION = 'wd1';

/** The wind blows from d × 22.5°. */
export const N_DIR = 16;
/** Normal wind, then strong wind. */
export const N_CLASS = 2;
export const DIR_DEG = 360 / N_DIR;

/** Gains and losses are stored in steps of this part of a cell's own snow. */
export const R_SCALE = 1 / 2048;

/**
 * The tuning of the drift model. The terrain's side adapts the upwind shelter of Winstral and others (2002) and the wind
 * weighting of MicroMet (Liston and Elder 2006).
 */
export const DRIFT_PARAMS = {
  // Shelter: how far upwind the ground is looked at, and in which directions around the wind.
  sxLocalM: 100,
  sxSepM: 300,
  sxOutM: 1000,
  windowDeg: 15,
  windowStepDeg: 5,
  farRaysDeg: [-10, 0, 10],
  farSampleM: 40,
  /** Where the near ground shelters this much more than the far ground, at least `sxoDeg` of it, snow settles faster. */
  sbDeg: 7,
  sxoDeg: 5,
  /** Behind ground that rises upwind by more than this the flow separates, and little wind is left. */
  sepDeg: 20,
  sepLeeWind: 0.25,

  // How slope and curvature speed up the wind.
  gammaS: 0.5,
  gammaC: 0.5,
  etaM: 200,
  slopeRefDeg: 50,
  curvRef: 0.14,

  // Erosion and deposition. Steeper ground than `cliffDeg` holds no snow.
  cliffDeg: 50,
  sxRefDeg: 15,
  summitSxDeg: -2,
  summitScour: 0.8,
  ridgeScourStrong: true,
  depLenM: 120,
  depLenStrongM: 400,
  depLenSepM: 60,
  depLenSepStrongM: 300,
  depDrift: 2,
  fMax: 3,

  // From which wind on snow moves: fresh, wet, and aged dry snow (Li and Pomeroy 1997, a + b·T + c·T²).
  uFreshMs: 4.5,
  uWetMs: 9.9,
  liPomeroy: [9.43, 0.18, 0.0033],
  ageFullColdH: 48,
  ageFullWarmH: 12,
  tiRef: 8000,
  strongLoMs: 12,
  strongHiMs: 18,

  // The air between the model's ground and the ridge.
  lapseKPerKm: 6.5,
  surfaceBlendM: 300,
  freeAirBelowSummitM: 300,
  rainTempC: 1.5,

  // The map.
  edgeFadeM: 250,
  /** The drift factor of the full loaded colour; its inverse has the full scoured one. */
  maskFull: 2,
  noTransportShare: 0.05,
  noSnowCm: 0.5,
} as const;
