import { gpx } from '@tmcw/togeojson';
import { expect, it } from 'vitest';
import { toGpx } from './trackGpx';
import type { TrackFix } from './trackTypes';

const T = Date.UTC(2026, 0, 10, 1, 2, 3);

it('writes one line a point and one trkseg a segment', () => {
  const fixes: TrackFix[] = [
    { lat: 43.1, lon: 141.123_456_7, t: T, ele: 0.25, speed: 0 },
    { lat: -43.1, lon: 142, t: T + 3000, ele: -0.25, speed: null },
    { lat: 43.2, lon: 142, t: T + 600_000, speed: 1.25 },
  ];
  const lines = toGpx(fixes, 'a<b&c').split('\n');
  const speed = (value: string) =>
    `<extensions><gpxtpx:TrackPointExtension><gpxtpx:speed>${value}</gpxtpx:speed></gpxtpx:TrackPointExtension></extensions>`;
  expect(lines.slice(2)).toEqual([
    '<trk><name>a&lt;b&amp;c</name><trkseg>',
    `<trkpt lat="43.100000" lon="141.123457"><ele>0.3</ele><time>2026-01-10T01:02:03.000Z</time>${speed('0')}</trkpt>`,
    '<trkpt lat="-43.100000" lon="142.000000"><ele>-0.3</ele><time>2026-01-10T01:02:06.000Z</time></trkpt>',
    '</trkseg>',
    '<trkseg>',
    `<trkpt lat="43.200000" lon="142.000000"><time>2026-01-10T01:12:03.000Z</time>${speed('1.25')}</trkpt>`,
    '</trkseg></trk></gpx>',
  ]);
});

it('is read back by an independent reader', () => {
  const fixes = [0, 1, 2, 200, 201].map((s) => ({ lat: 43, lon: 142 + s / 1000, t: T + s * 1000, ele: 500 + s }));
  const { features } = gpx(new DOMParser().parseFromString(toGpx(fixes, 'Yōtei & <north>'), 'text/xml'));
  expect(features).toHaveLength(1);
  expect(features[0]?.properties?.name).toBe('Yōtei & <north>');
  expect(features[0]?.geometry).toMatchObject({
    type: 'MultiLineString',
    coordinates: [fixes.slice(0, 3), fixes.slice(3)].map((segment) => segment.map(({ lon, lat, ele }) => [lon, lat, ele])),
  });
});

it('writes a track without fixes', () => {
  expect(toGpx([]).split('\n').slice(2)).toEqual(['<trk><name>Kelvaron run</name><trkseg>', '', '</trkseg></trk></gpx>']);
});
