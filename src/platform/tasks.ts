import type { Tasks } from './contract';

export type { Delivery, TaskOptions } from './contract';

export const tasks = {} as Tasks;
