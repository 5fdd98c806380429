import { finite } from '@/core/numbers';
import type { PhoneLocation } from '@/platform/location';
import type { DayLoopFix } from './dayLoop/rules';
import { withoutDrives } from './dayLoop/tourOfTimeline';
import type { JournalFixRow, ParsedJournal } from './journal/journalText';
import type { LiveFix } from './position/fixBus';
import type { TrackFix } from './track/trackTypes';

// One position in each of the forms that it takes on its way from the phone to the logbook.

export function liveFixOf({ coords, timestamp }: PhoneLocation): LiveFix {
  const speedMs = finite(coords.speed);
  return {
    lat: coords.latitude,
    lon: coords.longitude,
    alt: finite(coords.altitude),
    accuracyM: finite(coords.accuracy),
    speedMs: speedMs !== null && speedMs >= 0 ? speedMs : null,
    heading: finite(coords.heading),
    ts: timestamp,
  };
}

export function rowOf({ coords, timestamp }: PhoneLocation, startedAtMs: number, segmentStart: boolean): JournalFixRow {
  const speed = finite(coords.speed);
  return {
    kind: 'fix',
    ...(segmentStart && { segmentStart }),
    t: (timestamp - startedAtMs) / 1000,
    lat: coords.latitude,
    lon: coords.longitude,
    alt: finite(coords.altitude),
    speed: speed === null ? null : Math.max(speed, 0),
    heading: finite(coords.heading),
    acc: finite(coords.accuracy),
  };
}

export const liveFixOfRow = ({ lat, lon, alt, acc, speed, heading, t }: JournalFixRow, startedAtMs: number): LiveFix => ({
  lat,
  lon,
  alt,
  accuracyM: acc,
  speedMs: speed,
  heading,
  ts: startedAtMs + 1000 * t,
});

export const trackFixOf = ({ lat, lon, alt, acc, speed, segmentStart, t }: JournalFixRow, startedAtMs: number): TrackFix => ({
  lon,
  lat,
  ...(alt !== null && { ele: alt }),
  ...(acc !== null && { accuracy: acc }),
  speed,
  ...(segmentStart && { segmentStart }),
  t: startedAtMs + 1000 * t,
});

export const trackFixesOf = ({ header, fixes, timeline }: ParsedJournal): TrackFix[] =>
  withoutDrives(
    fixes.map((row) => trackFixOf(row, header.startedAtMs)),
    timeline,
  );

export const dayLoopFixOf = ({ lat, lon, alt, speedMs, accuracyM, ts }: LiveFix): DayLoopFix => ({
  lat,
  lon,
  ele: alt,
  speedMs,
  accM: accuracyM,
  ts,
});
