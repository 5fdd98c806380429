import { holdBgLocation, isBgLocationRunning } from './backgroundLocation';
import { hasSession, ingestFixes } from './session';

/**
 * At the start of the app, whatever screen it opens with. When the system has ended the app in the middle of a tour, it brings
 * the location task back without the service that lets it work behind a dark screen, and only an app in front may start that.
 */
export async function continueRecording(): Promise<void> {
  if (!(await isBgLocationRunning())) return;
  await ingestFixes([]);
  if (hasSession()) await holdBgLocation();
}
