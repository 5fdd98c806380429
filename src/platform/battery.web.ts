import type { Battery } from './contract';

export const battery = {} as Battery;
