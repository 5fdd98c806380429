import { screenReader } from '@/platform/screenReader';
import { useStore } from './hooks';
import { createSystemSwitch } from './systemSwitch';

const store = createSystemSwitch({ read: () => screenReader.isOn(), listen: (onChange) => screenReader.onChange(onChange) }, false);

/** Whether the system reads the screen out, to somebody who cannot use gestures on a picture. */
export const useScreenReader = (): boolean => useStore(store);
