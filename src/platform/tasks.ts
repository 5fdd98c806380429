import {
  hasServicesEnabledAsync,
  hasStartedLocationUpdatesAsync,
  type LocationObject,
  startLocationUpdatesAsync,
  stopLocationUpdatesAsync,
} from 'expo-location';
import { defineTask } from 'expo-task-manager';
import type { Tasks } from './contract';
import { locationRequest, phoneLocation } from './expoLocation';

export type { Delivery, TaskOptions } from './contract';

export const tasks: Tasks = {
  define(name, body) {
    defineTask<{ locations?: LocationObject[] } | null>(name, async ({ data, error }) => {
      await body(error ? { error: error.message } : { locations: data?.locations?.map(phoneLocation) });
    });
  },
  async start(name, options) {
    // The module would report success and never deliver, not even after location is switched on again.
    if (!(await hasServicesEnabledAsync())) throw new Error('location is switched off on this phone');
    await startLocationUpdatesAsync(name, {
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
    });
  },
  async stop(name) {
    if (await hasStartedLocationUpdatesAsync(name)) await stopLocationUpdatesAsync(name);
  },
  isRunning: hasStartedLocationUpdatesAsync,
};
