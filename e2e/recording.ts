import type { AppOnPhone } from './app';
import type { PhoneClock } from './clock';

declare global {
  interface Window {
    moveClockAhead(ms: number): void;
  }
}

/** Starts a recording, as somebody who records for the first time does it. */
export async function startRecording({ page }: AppOnPhone): Promise<void> {
  await page.getByTestId('tab-record').click();
  await page.getByTestId('record-start').hover();
  await page.mouse.down();
  await page.getByRole('dialog').waitFor();
  await page.mouse.up();
  await page.getByRole('dialog').getByRole('button').last().click();
  await page.getByTestId('record-finish').waitFor();
}

/** Keeps the finger on a button for longer than it asks for. */
export async function hold({ page }: AppOnPhone, clock: PhoneClock, testId: string): Promise<void> {
  await page.getByTestId(testId).hover();
  await page.mouse.down();
  await clock.pass(1);
  await page.mouse.up();
}

/**
 * Leaves an unfinished recording that can be taken up again. An empty battery does not: the location task outlives it, and once
 * opened the app records on, or has ended the tour after its 16 hours.
 */
export async function restartWithoutRecording(app: AppOnPhone): Promise<void> {
  await app.phone(({ runningTasks }) => {
    for (const name of Object.keys(runningTasks)) delete runningTasks[name];
  });
  await app.killAndRestart();
  await app.page.getByTestId('tab-record').click();
}

/** Lets so many minutes pass, in which the phone goes evenly from one distance from the car to another and climbs. */
export async function travel({ page }: AppOnPhone, minutes: number, [fromM, toM]: [number, number], climbM = 0): Promise<void> {
  await page.evaluate(
    async ({ minutes, fromM, toM, climbM }) => {
      const startMs = Date.now();
      window.moveClockAhead(minutes * 60_000);
      const speed = Math.abs(toM - fromM) / (minutes * 60);
      const locations = Array.from({ length: minutes * 6 }, (_, i) => {
        const share = i / (minutes * 6);
        const latitude = 42.83 + (fromM + (toM - fromM) * share) / 111_200;
        const coords = { latitude, longitude: 140.81, altitude: 500 + climbM * share, accuracy: 5, speed, heading: null };
        return { coords, timestamp: startMs + i * 10_000 };
      });
      await window.phone.deliver({ locations });
    },
    { minutes, fromM, toM, climbM },
  );
}
