import type { KeyValue } from './contract';

export const keyValue = {} as KeyValue;
