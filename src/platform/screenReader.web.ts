import type { ScreenReader } from './contract';
import { failable } from './faults';
import { events, handset } from './handset.web';

export const screenReader: ScreenReader = failable('screenReader', {
  isOn: async () => handset.screenReader,
  onChange: events.screenReader.add,
});
