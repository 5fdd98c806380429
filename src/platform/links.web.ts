import type { Links } from './contract';

export const links = {} as Links;
