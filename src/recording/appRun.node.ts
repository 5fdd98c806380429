import { vi } from 'vitest';
import { files } from '@/platform/files';
import type { Launch } from '@/platform/handset.web';
import { keyValue } from '@/platform/keyValue';
import type { PhoneLocation } from '@/platform/location';

// Runs of the app on one phone. Files, stored values, permissions and running tasks outlive a kill; memory, timers and
// whatever was under way do not.

export type AppRun = Awaited<ReturnType<typeof startApp>>;

let running = { alive: false };

/** What a killed app was about to do does not happen any more. */
function ofRun<Facility extends object>(facility: Facility, run: { alive: boolean }): Facility {
  return new Proxy(facility, {
    get(target, key) {
      const member = Reflect.get(target, key);
      if (typeof member !== 'function') return member;
      return (...values: unknown[]) => {
        if (!run.alive) throw new Error('the app was killed');
        return Reflect.apply(member, target, values);
      };
    },
  });
}

/** Kills the app, if it runs. What is imported next belongs to its next run. */
export async function killApp(launch: Launch = {}): Promise<void> {
  const dead = await import('@/platform/handset.web');
  running.alive = false;
  const now = Date.now();
  vi.clearAllTimers();
  // Clearing also turns the clock back.
  vi.setSystemTime(now);
  dead.handset.nextLaunch = launch;
  dispatchEvent(new Event('pagehide'));
  vi.resetModules();

  const run = { alive: true };
  running = run;
  vi.doMock('@/platform/files', () => ({ files: ofRun(files, run) }));
  vi.doMock('@/platform/keyValue', () => ({ keyValue: ofRun(keyValue, run) }));
}

/** Kills the app, if it runs, and starts it anew: in front, or only to receive locations. */
export async function startApp(launch: Launch = {}) {
  await killApp(launch);
  const { app, handset, events } = await import('@/platform/handset.web');
  await import('./background/backgroundLocation');
  const { TourCaptureController } = await import('./onScreen/tourCaptureController');

  return {
    /** Makes a facility of this run fail once; files and key-value store are told by the test itself. */
    failOnce: (await import('@/platform/faults')).failOnce,
    handset,
    bus: await import('./position/fixBus'),
    logbook: await import('./logbook/logbook'),
    session: await import('./runningRecording'),
    /** Mounts the record screen. */
    mountScreen() {
      const controller = new TourCaptureController();
      let unmount = controller.mount();
      return {
        tour: controller.view.get,
        close: () => unmount(),
        reopen: () => {
          unmount = controller.mount();
        },
      };
    },
    /** Mounts the record screen and waits until it knows what runs. */
    async openScreen() {
      const screen = this.mountScreen();
      await vi.waitFor(() => {
        if (!screen.tour().ready) throw new Error('not ready');
      });
      return screen;
    },
    async deliver(...locations: PhoneLocation[]) {
      for (const name of Object.keys(handset.runningTasks)) await app.taskBodies.get(name)?.({ locations });
    },
    setInFront(inFront: boolean) {
      app.inForeground = inFront;
      events.foreground.tell(inFront);
    },
    respond: events.response.tell,
  };
}

/** A location of the phone at an epoch ms. */
export const locationAt = (timestamp: number, coords: Partial<PhoneLocation['coords']> = {}): PhoneLocation => ({
  timestamp,
  coords: { latitude: 43.5, longitude: 142.8, altitude: 900, accuracy: 8, speed: 1, heading: null, ...coords },
});
