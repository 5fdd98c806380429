import {
  hasServicesEnabledAsync,
  hasStartedLocationUpdatesAsync,
  type LocationObject,
  type LocationTaskOptions,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
} from 'expo-location';
import { defineTask } from 'expo-task-manager';
import { appState } from './appState';
import type { Tasks } from './contract';
import { locationRequest, phoneLocation } from './expoLocation';
import { untilInFront } from './untilInFront';

export type { Delivery, TaskOptions } from './contract';

/** What this run of the app has started and not stopped. */
const running = new Map<string, LocationTaskOptions>();

const hasScreen = untilInFront();

/**
 * When the system has killed the app, a delivery starts it again, and the module ends it two seconds after the last one is
 * answered: every single location would start the script engine anew. The first one is therefore answered when the app has a
 * screen. The system's job behind it ends after 15 s all the same; a job that lasted would use up the time that Android gives.
 */
let isKeptRunning = false;

export const tasks: Tasks = {
  define(name, body) {
    defineTask<{ locations?: LocationObject[] } | null>(name, async ({ data, error }) => {
      const isFirst = !isKeptRunning;
      isKeptRunning = true;
      await body(error ? { error: error.message } : { locations: data?.locations?.map(phoneLocation) });
      if (isFirst) await hasScreen;
    });
  },
  async start(name, options) {
    // The module would report success and never deliver, not even after location is switched on again.
    if (!(await hasServicesEnabledAsync())) throw new Error('location is switched off on this phone');
    const request: LocationTaskOptions = {
      ...locationRequest(options),
      deferredUpdatesInterval: options.deferredMs,
      deferredUpdatesDistance: options.deferredDistanceM,
      pausesUpdatesAutomatically: options.pausesAutomatically,
      showsBackgroundLocationIndicator: options.showsIndicator,
      foregroundService: {
        notificationTitle: options.notice.title,
        notificationBody: options.notice.body,
        notificationColor: options.notice.colour,
      },
    };
    await startLocationUpdatesAsync(name, request);
    running.set(name, request);
  },
  async stop(name) {
    running.delete(name);
    if (!(await hasStartedLocationUpdatesAsync(name))) return;
    await stopLocationUpdatesAsync(name);
    await restoreService();
  },
  isRunning: hasStartedLocationUpdatesAsync,
};

let serviceIsMissing = false;

/**
 * All tasks share one foreground service, without which none of them receives anything with the screen off. The stop of any
 * task ends it; starting the others anew brings it back, which the system allows only to an app in front.
 */
async function restoreService(): Promise<void> {
  serviceIsMissing = false;
  try {
    for (const [name, request] of running) await startLocationUpdatesAsync(name, request);
  } catch {
    serviceIsMissing = true;
  }
}

appState.onChange((inForeground) => {
  if (inForeground && serviceIsMissing) void restoreService();
});
