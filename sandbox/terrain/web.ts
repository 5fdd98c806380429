import { bytes, type Handler, html, json, notFound, type Reply } from '../reply';
import { situation } from '../situation';
import { facilityBoxes, publishedFile } from './publication';

/** The terrain and the facilities of the peaks, as the web origin publishes them. */
export const terrain: Handler = async ({ path }) => {
  if (path === '/osm/index.json') return json({ areas: facilityBoxes(situation.terrain) });
  const [, peakId, fileName] =
    /^\/terrain\/([^/]+)\/\1\.(?!osm\.json)(.+)$/.exec(path) ?? /^\/osm\/([^/.]+)\.(osm\.json)$/.exec(path) ?? [];
  if (!peakId || !fileName) return unpublished();
  const file = await publishedFile(peakId, fileName, situation.terrain);
  return file ? bytes(file, TYPES[fileName.split('.').at(-1)!] ?? 'application/octet-stream') : unpublished();
};

const TYPES: Record<string, string> = { json: 'application/json', jpg: 'image/jpeg', png: 'image/png' };

/** The origin answers an unknown path with its home page. */
const unpublished = (): Reply =>
  situation.unpublished === '404' ? notFound() : html('<!doctype html><title>Kelvaron</title><p>Ski tours in Hokkaido.</p>');
