import { useEffect, useState } from 'react';
import { screenReader } from '@/platform/screenReader';

/** Whether the system reads the screen out, to somebody who cannot use gestures on a picture. */
export function useScreenReader(): boolean {
  const [on, setOn] = useState(false);
  useEffect(() => {
    let wanted = true;
    screenReader.isOn().then(
      (isOn) => wanted && setOn(isOn),
      () => {},
    );
    const stop = screenReader.onChange(setOn);
    return () => {
      wanted = false;
      stop();
    };
  }, []);
  return on;
}
