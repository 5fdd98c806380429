import { beforeEach, expect, it, vi } from 'vitest';
import type { TaskOptions } from './contract';
import { events } from './handset.web';

/** One service for all tasks, as on the phone: any start brings it up, any stop takes it down. */
const system = vi.hoisted(() => ({
  tasks: new Set<string>(),
  service: '',
  inFront: true,
  bodies: new Map<string, (delivery: object) => Promise<void>>(),
}));

vi.mock('expo-task-manager', () => ({
  defineTask: (name: string, body: (delivery: object) => Promise<void>) => system.bodies.set(name, body),
}));
vi.mock('expo-location', () => ({
  Accuracy: { Balanced: 3, High: 4 },
  hasServicesEnabledAsync: async () => true,
  hasStartedLocationUpdatesAsync: async (name: string) => system.tasks.has(name),
  async startLocationUpdatesAsync(name: string, { foregroundService }: { foregroundService: { notificationBody: string } }) {
    if (!system.inFront) throw new Error('a foreground service cannot be started from the background');
    system.tasks.add(name);
    system.service = foregroundService.notificationBody;
  },
  async stopLocationUpdatesAsync(name: string) {
    system.tasks.delete(name);
    system.service = '';
  },
}));

const { tasks } = await import('./tasks.ts');

const options = (body: string): TaskOptions => ({
  accuracy: 'high',
  intervalMs: 3000,
  distanceM: 0,
  pausesAutomatically: false,
  showsIndicator: true,
  notice: { title: 'Kelvaron', body, colour: '#5b9bd1' },
});

beforeEach(async () => {
  system.inFront = true;
  await tasks.start('recording', options('recording'));
  await tasks.start('explored map', options('explored map'));
});

it('keeps the service up for the tasks that go on', async () => {
  await tasks.stop('explored map');
  expect(system.service).toBe('recording');
  await tasks.stop('recording');
  expect(system.service).toBe('');
});

it('brings the service back with the app when a task was stopped behind the scenes', async () => {
  system.inFront = false;
  await tasks.stop('recording');
  expect(system.service).toBe('');
  system.inFront = true;
  events.foreground.tell(true);
  await vi.waitFor(() => expect(system.service).toBe('explored map'));
  await tasks.stop('explored map');
});

it('leaves one delivery unanswered until an app that was started for it has a screen', async () => {
  vi.resetModules();
  const phone = await import('./handset.web');
  phone.app.inForeground = false;
  const { tasks } = await import('./tasks.ts');
  const taken: unknown[] = [];
  tasks.define('recording', ({ locations }) => void taken.push(locations));
  const deliver = () => system.bodies.get('recording')!({ data: { locations: [] } });
  const answered: string[] = [];
  const first = deliver().then(() => answered.push('first'));
  await deliver().then(() => answered.push('second'));
  expect([taken, answered]).toEqual([[[], []], ['second']]);
  phone.events.foreground.tell(true);
  await first;
});
