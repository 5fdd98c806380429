import type { Device } from './contract';

export type { DeviceLocale } from './contract';

export const device = {} as Device;
