import type { Tasks } from './contract';
import { failable } from './faults';
import { app, handset, permissionOf } from './handset.web';

export type { Delivery, TaskOptions } from './contract';

export const tasks: Tasks = {
  define: (name, body) => void app.taskBodies.set(name, body),
  ...failable('tasks', {
    async start(name, options) {
      if (!permissionOf('location').granted) throw new Error('the app may not use the location');
      if (!app.inForeground) throw new Error('a task cannot be started from the background');
      handset.runningTasks[name] = options;
    },
    stop: async (name) => void delete handset.runningTasks[name],
    isRunning: async (name) => name in handset.runningTasks,
  } satisfies Omit<Tasks, 'define'>),
};
