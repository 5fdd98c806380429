import { CLIMB, REST, RUN, walk } from '@/recording/trackFixture';
import { computeStats } from '@/recording/trackStats';
import type { Track } from '@/recording/trackTypes';
import type { AppOnPhone } from './app';

const fixes = walk([
  { seconds: 5400, ...CLIMB },
  { seconds: 600, ...REST },
  { seconds: 300, ...RUN },
]);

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
