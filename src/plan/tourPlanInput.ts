import type { CloudDay } from '@/conditions/clouds';
import type { CurrentWeather, DailyWeather, LevelReading } from '@/conditions/weather';
import type { ModelDays, ModelEnsemble } from '@/conditions/weatherModels';
import type { Area } from '@/core/areas/areas';
import type { ParkingSpot } from '@/core/areas/places';
import type { AtesClass } from '@/core/ratings';
import type { RoseGrid } from '@/core/rose';
import type { RouteSegment } from '@/core/route';
import type { SunTimes } from '@/core/sun';
import type { Lang } from '@/core/text/text';
import type { TerrainTrust } from '@/core/trust';
import type { RouteReach } from '@/terrain/reach/routeReach';
import type { PaceRead } from './time/pace';
import type { SavedPlan } from './tourPlan';
import type { PlanHour } from './weather/planHours';

/** One of the peak's runs as a plan takes it. */
export type PlanRoute = {
  name: string;
  /** 0 when the length is unknown. */
  lengthM: number;
  verticalM: number | null;
  /** Degrees. */
  maxSlope: number | null;
  aspect: string | null;
  band: string | null;
  ates: AtesClass | null;
  difficulty: string | null;
  segs: readonly RouteSegment[];
  trust: TerrainTrust;
};

/** Everything that a plan is made of. What is not known, or not loaded yet, is null or empty. */
export type TourPlanInput = {
  area: Area;
  /** The day of the tour, and today in Japan. */
  date: string;
  todayJst: string;
  isFuture: boolean;
  /** ISO 8601; when the inputs were last gathered. */
  generatedAt: string;
  locale: Lang;

  route: PlanRoute | null;
  bakedUnavailable: boolean;
  reach: RouteReach | null;
  reachUnavailable: boolean;

  /** The user's transcripts of the avalanche bulletin and the days on which they were made. Danger 0 is not set. */
  danger: number;
  dangerAsOf: string | null;
  rose: RoseGrid | null;
  roseAsOf: string | null;

  startH: number | null;
  paceRead: PaceRead | null;
  useMyPace: boolean;

  daylight: SunTimes | null;
  /** Whether the forecast gave the daylight or this phone worked it out. */
  daylightOrigin: 'feed' | 'device';
  /** Hours of the plan's date, and when the cloud forecast that they come from was fetched. */
  hours: readonly PlanHour[];
  hoursFetchedAt: string | null;
  /** Conditions now, with the air by height: only for a plan of today. */
  wxToday: CurrentWeather | null;
  levels: readonly LevelReading[];
  /** The forecast of the plan's date: only for a coming day. */
  wxDay: DailyWeather | null;
  /** The models on the plan's date. */
  ensemble: ModelEnsemble | null;
  /** For the days to come. */
  outlookDates: readonly string[];
  models: ModelDays | null;
  sunDays: readonly CloudDay[];
  /** Past and coming days, and which of them the forecast calls today. */
  wxWindow: readonly DailyWeather[];
  todayDate: string;

  parking: readonly ParkingSpot[];
  parkingUnavailable: boolean;
  /** The saved plan of this peak and date. */
  savedPlan: SavedPlan | null;
  equipment?: readonly string[];
};
