import { expect, it } from 'vitest';
import type { TrackFix } from '@/recording/track/trackTypes';
import { projectTourTrace } from './traceProjection';

const track = (...places: [lat: number, lon: number][]): TrackFix[] => places.map(([lat, lon], i) => ({ lat, lon, t: i * 1000 }));
const project = (fixes: TrackFix[]) => projectTourTrace(fixes, 312, 206, 20);

it('puts a single fix into the middle', () => {
  expect(project(track([43, 142]))).toEqual({ paths: [], start: { x: 156, y: 103 }, end: { x: 156, y: 103 } });
  expect(project([])).toEqual({ paths: [], start: null, end: null });
});

it('keeps the true shape of the track, north up', () => {
  // At 60° a degree of longitude is half as long as one of latitude.
  const { paths } = project(track([60, 10], [59, 10], [59, 12]));
  const [a, b, c] = paths[0]!
    .slice(1)
    .split(' L')
    .map((point) => point.split(',').map(Number));
  expect(a![0]).toBe(b![0]);
  expect(b![1]! - a![1]!).toBeCloseTo(166);
  expect((c![0]! - b![0]!) / (b![1]! - a![1]!)).toBeCloseTo(1.0, 1);
});

it('fits a line due north by its height, and one across the 180th meridian in one piece', () => {
  expect(project(track([43, 142], [44, 142])).paths).toEqual(['M156.00,186.00 L156.00,20.00']);
  expect(project(track([0, 179.9], [0, -179.9])).paths).toEqual(['M20.00,103.00 L292.00,103.00']);
});

it('thins a long day but keeps the ends of every segment', () => {
  const fixes = Array.from({ length: 1801 }, (_, i): TrackFix => ({ lat: 43 + i / 1e4, lon: 142, t: i * 1000 }));
  fixes[1000]!.segmentStart = true;
  const counts = project(fixes).paths.map((path) => path.split(' ').length);
  // Every third fix of 1000 and of 801; the last of 1000 is one of them, the last of 801 is not.
  expect(counts).toEqual([334, 268]);
});
