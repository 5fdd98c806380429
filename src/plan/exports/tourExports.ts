import { b64ToBytes } from '@/core/bytes';
import { toGpx } from '@/recording/track/trackGpx';
import type { TrackFix } from '@/recording/track/trackTypes';
import { tourStem } from './fileNames';
import { GPX_FILE, PNG_FILE, shareFile } from './shareFile';

/** Shares a recorded tour as GPX; false when it has no fixes or could not be shared. */
export async function exportTourGpx(fixes: readonly TrackFix[], startedAtMs: number, name: string | null = null): Promise<boolean> {
  if (fixes.length === 0) return false;
  return shareFile(`${tourStem(startedAtMs, name)}.gpx`, toGpx(fixes, name ?? 'Kelvaron tour'), GPX_FILE);
}

/** Shares a tour's postcard, a PNG image as base64 text; false when it is empty or could not be shared. */
export async function exportTourPostcard(png: string, startedAtMs: number, name: string | null = null): Promise<boolean> {
  if (!png) return false;
  return shareFile(`${tourStem(startedAtMs, name)}.png`, b64ToBytes(png), PNG_FILE);
}
