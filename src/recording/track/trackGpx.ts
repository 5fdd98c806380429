import { escapeXml, GPX_NAMESPACE, XML_HEAD } from '@/core/xml';
import { hasElevation } from './elevation';
import { splitTrackSegments } from './trackSegments';
import type { TrackFix } from './trackTypes';

/** The common extension that carries a point's speed. */
const POINT_EXTENSION_NAMESPACE = 'http://www.garmin.com/xmlschemas/TrackPointExtension/v2';

/** GPX 1.1 with one `trkseg` a segment. */
export function toGpx(fixes: readonly TrackFix[], name = 'Kelvaron run'): string {
  return [
    XML_HEAD,
    `<gpx version="1.1" creator="Kelvaron" xmlns="${GPX_NAMESPACE}" xmlns:gpxtpx="${POINT_EXTENSION_NAMESPACE}">`,
    `<trk><name>${escapeXml(name)}</name><trkseg>`,
    splitTrackSegments(fixes)
      .map((segment) => segment.map(trackPoint).join('\n'))
      .join('\n</trkseg>\n<trkseg>\n'),
    '</trkseg></trk></gpx>',
  ].join('\n');
}

function trackPoint(fix: TrackFix): string {
  const { lat, lon, t, speed } = fix;
  const elevation = hasElevation(fix) ? `<ele>${fix.ele.toFixed(1)}</ele>` : '';
  const extensions =
    typeof speed === 'number' && Number.isFinite(speed) && speed >= 0
      ? `<extensions><gpxtpx:TrackPointExtension><gpxtpx:speed>${speed}</gpxtpx:speed></gpxtpx:TrackPointExtension></extensions>`
      : '';
  return `<trkpt lat="${lat.toFixed(6)}" lon="${lon.toFixed(6)}">${elevation}<time>${new Date(t).toISOString()}</time>${extensions}</trkpt>`;
}
