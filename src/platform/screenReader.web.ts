import type { ScreenReader } from './contract';
import { failable } from './faults';
import { events, handset } from './handset.web';

export const screenReader: ScreenReader = failable('screenReader', {
  isOn: async () => handset.screenReader,
  onChange: events.screenReader.add,
  moveTo(place) {
    const element = place as unknown as HTMLElement;
    // Else a text could not have the focus.
    if (element.tabIndex < 0) element.tabIndex = -1;
    element.focus();
  },
});
