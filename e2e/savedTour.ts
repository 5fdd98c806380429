import { computeStats } from '@/recording/track/trackStats';
import type { Track } from '@/recording/track/trackTypes';
import { centerOf, tourAt } from '../sandbox/tour';
import type { AppOnPhone } from './app';

const STARTED_AT = Date.parse('2026-01-10T07:30+09:00');

const fixes = tourAt(centerOf('asahidake')!)!.map(({ afterS, latitude, longitude, altitude }) => ({
  lat: latitude,
  lon: longitude,
  ele: altitude,
  t: STARTED_AT + afterS * 1000,
}));

export const SAVED_TOUR: Track = {
  id: 'trk-1',
  areaId: 'asahidake',
  areaName: '旭岳 Asahidake',
  activity: 'ski-tour',
  startedAt: fixes[0]!.t,
  endedAt: fixes.at(-1)!.t,
  fixes,
  stats: computeStats(fixes),
};

/** Starts the app with the tour in its logbook, and opens the logbook. */
export async function openLogbook(app: AppOnPhone): Promise<void> {
  await app.open();
  await app.phone(({ keyValue }, tour) => keyValue.set(`kelvaron.tracks.v1:${tour?.id}`, JSON.stringify(tour)), SAVED_TOUR);
  await app.page.getByTestId('tab-record').click();
  await app.page.getByTestId('record-logbook').click();
}

export async function openReport(app: AppOnPhone): Promise<void> {
  await openLogbook(app);
  await app.page.getByTestId(`tour-open-${SAVED_TOUR.id}`).click();
}
