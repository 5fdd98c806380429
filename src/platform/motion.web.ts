import type { Motion } from './contract';

export const motion = {} as Motion;
