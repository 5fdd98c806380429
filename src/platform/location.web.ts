import type { Location } from './contract';

export type { Heading, Permission, PhoneLocation } from './contract';

export const location = {} as Location;
