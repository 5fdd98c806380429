import type { Share } from './contract';

export const share = {} as Share;
