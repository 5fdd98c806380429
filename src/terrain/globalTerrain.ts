import { M_PER_DEG_LAT } from '@/core/geo';
import { isRecord } from '@/core/json';
import { finite, roundHalfUp } from '@/core/numbers';
import { request } from '@/platform/http';
import { TerrainAssetError } from './assetError';
import { type FetchOrigin, fetchOriginJson } from './assetFetch';
import type { TerrainData } from './terrainMeta';

const ELEVATION_URL = 'https://api.open-meteo.com/v1/elevation';
const BATCH_POINTS = 100;
/** The Earth is flattened: to the north a degree is a little shorter. */
const M_PER_DEG_NORTH = 110_540;

const ATTRIBUTION =
  'Copernicus WorldDEM-90 © DLR e.V. 2010-2014 and © Airbus Defence and Space GmbH 2014-2018 provided under COPERNICUS by the European Union and ESA; all rights reserved — elevation via Open-Meteo';

/** Terrain of a peak that publishes none: a square of elevations around it from the public elevation service. */
export async function fetchGlobalTerrain(
  lon: number,
  lat: number,
  peakId: string,
  halfSizeKm = 5,
  samples = 40,
  fetchOrigin: FetchOrigin = request,
): Promise<TerrainData> {
  const sound = Number.isFinite(lon) && Math.abs(lat) < 90 && halfSizeKm > 0 && Number.isFinite(halfSizeKm);
  if (!sound || !Number.isSafeInteger(samples) || samples < 2) {
    throw invalid('Cannot request an elevation grid with invalid bounds or dimensions');
  }
  const cosLat = Math.cos((lat * Math.PI) / 180);
  const halfHeight = (1000 * halfSizeKm) / M_PER_DEG_LAT;
  const halfWidth = halfHeight / cosLat;
  const [west, south, east, north] = [lon - halfWidth, lat - halfHeight, lon + halfWidth, lat + halfHeight];

  const lats: number[] = [];
  const lons: number[] = [];
  for (let row = 0; row < samples; row++) {
    for (let column = 0; column < samples; column++) {
      lats.push(north - (row / (samples - 1)) * (north - south));
      lons.push(west + (column / (samples - 1)) * (east - west));
    }
  }
  const elevations = await fetchElevations(lats, lons, fetchOrigin);

  const lowest = elevations.reduce((a, b) => Math.min(a, b));
  const highest = elevations.reduce((a, b) => Math.max(a, b));
  if (highest <= lowest) throw invalid('Open-Meteo returned no measurable elevation range');

  return {
    meta: {
      id: peakId,
      bbox: [west, south, east, north],
      grid: [samples, samples],
      hgrid: [samples, samples],
      metric: [2000 * halfSizeKm, 2 * halfHeight * M_PER_DEG_NORTH],
      ele: [lowest, highest],
      center: [lon, lat],
      attribution: { terrain: ATTRIBUTION },
    },
    heights: Uint16Array.from(elevations, (ele) => roundHalfUp(((ele - lowest) / (highest - lowest)) * 65535)),
  };
}

/** Elevations in metres, one a point. The service takes a hundred points at a time. */
export async function fetchElevations(
  lats: readonly number[],
  lons: readonly number[],
  fetchOrigin: FetchOrigin = request,
): Promise<number[]> {
  const elevations: number[] = [];
  for (let start = 0; start < lats.length; start += BATCH_POINTS) {
    const batchLats = lats.slice(start, start + BATCH_POINTS);
    const batchLons = lons.slice(start, start + BATCH_POINTS);
    const url = `${ELEVATION_URL}?latitude=${batchLats.join(',')}&longitude=${batchLons.join(',')}`;
    const reply = await fetchOriginJson(url, 'elevation.json', fetchOrigin);
    const batch = isRecord(reply) ? reply.elevation : null;
    if (!Array.isArray(batch) || batch.length !== batchLats.length || batch.some((ele) => finite(ele) === null)) {
      throw invalid(`Open-Meteo returned an invalid elevation batch; expected ${batchLats.length} finite samples`, url);
    }
    elevations.push(...batch);
  }
  return elevations;
}

const invalid = (message: string, url = ELEVATION_URL): TerrainAssetError =>
  new TerrainAssetError('metadata', 'elevation.json', url, message);
