import type { CloudFrame } from '@/conditions/cloudFrame';
import type { DriftBudget } from '@/conditions/drift/snowBudget';
import type { WindResponse } from '@/conditions/drift/windResponse';
import type { AreaHazard } from '@/core/areas/hazards';
import type { MapFixFreshness } from '@/recording/position/mapFix';
import type { MapViewFix } from '@/recording/position/useShownPosition';
import type { ReachField } from '@/terrain/reach/reach';
import type { TerrainData } from '@/terrain/terrainMeta';

/** What the ground wears. Slope angles can be laid over each of them. */
export type TerrainMode = 'slope' | 'ates' | 'photo' | 'winter' | 'plain' | 'powder' | 'return';

/** The sky of the hour on show: cover from 0 to 1, visibility in metres, and the weather code, 0 when unknown. */
export type MapAtmosphere = { cloud: number; visM: number | null; wmo: number };

/** The sun's traces over the whole day, or at a clock hour in Japan. */
export type PowderTime = 'allday' | number;

/** The wind's work on the snow at an hour of the budget. */
export type DriftOverlay = { res: WindResponse | null; budget: DriftBudget | null; idx: number };

/** What the map screen shows in 3D. Values that have not changed keep their identity: each new one wakes the view. */
export type SceneInputs = {
  data: TerrainData;
  hazards: readonly AreaHazard[];
  fix: MapViewFix | null;
  fixFreshness: MapFixFreshness;
  /** 0 to 5. */
  danger: number;
  terrainMode: TerrainMode;
  slopeTint: boolean;
  reach: ReachField | null;
  /** Current conditions at the peak. */
  windFromDeg: number | null;
  gustKmh: number | null;
  freezingLevelM: number | null;
  /** Null while the powder layer is closed. */
  powderSeg: PowderTime | null;
  /** 0 is December. */
  powderMonth: number;
  /** Null while the powder layer shows the sun. */
  drift: DriftOverlay | null;
  atmo: MapAtmosphere | null;
  clouds: CloudFrame | null;
  cloudsHidden: boolean;
  wind: CloudFrame | null;
  windVisible: boolean;
  /** The forecast hour on show, which places the sun. */
  wxWhen: number | null;
};

/** For all but the terrain. */
export const SCENE_DEFAULTS: Omit<SceneInputs, 'data'> = {
  hazards: [],
  fix: null,
  fixFreshness: 'live',
  danger: 0,
  terrainMode: 'slope',
  slopeTint: false,
  reach: null,
  windFromDeg: null,
  gustKmh: null,
  freezingLevelM: null,
  powderSeg: null,
  powderMonth: 1,
  drift: null,
  atmo: null,
  clouds: null,
  cloudsHidden: false,
  wind: null,
  windVisible: false,
  wxWhen: null,
};

/** Whether a peak's avalanche terrain can be shown; "none" when it cannot be had. */
export type AtesState = 'loading' | 'ready' | 'none';
