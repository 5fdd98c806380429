import type { Haptics } from './contract';

export const haptics = {} as Haptics;
