import type { Battery } from './contract';
import { failable } from './faults';
import { events, handset } from './handset.web';

export const battery: Battery = failable('battery', {
  level: async () => handset.battery.level,
  lowPower: async () => handset.battery.lowPower,
  onLowPower: events.lowPower.add,
});
