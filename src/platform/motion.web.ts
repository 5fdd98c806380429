import type { Motion } from './contract';
import { failable } from './faults';
import { events, handset } from './handset.web';

export const motion: Motion = failable('motion', { isReduced: async () => handset.reduceMotion, onChange: events.reduceMotion.add });
