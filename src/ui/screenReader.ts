import { type RefObject, useEffect } from 'react';
import type { HostInstance } from 'react-native';
import { screenReader } from '@/platform/screenReader';
import { useStore } from './hooks';
import { createSystemSwitch } from './systemSwitch';

const store = createSystemSwitch({ read: () => screenReader.isOn(), listen: (onChange) => screenReader.onChange(onChange) }, false);

/** Whether the system reads the screen out, to somebody who cannot use gestures on a picture. */
export const useScreenReader = (): boolean => useStore(store);

/** By `testID`, which a control that made way for what it opened still has when it is drawn anew. */
const controls = new Map<string, RefObject<HostInstance | null>>();
/** Each `testID` once, the one pressed last at the end. */
const pressed = new Set<string>();

/** Lets a reader return to a control that was pressed. */
export function useReturnPoint(testID: string | undefined, control: RefObject<HostInstance | null>): void {
  useEffect(() => {
    if (!testID) return;
    controls.set(testID, control);
    return () => {
      if (controls.get(testID) === control) controls.delete(testID);
    };
  }, [testID, control]);
}

export function rememberPressed(testID: string | undefined): void {
  if (!testID) return;
  pressed.delete(testID);
  pressed.add(testID);
}

const pressedLast = (): HostInstance | undefined => [...pressed].reverse().flatMap((testID) => controls.get(testID)?.current ?? [])[0];

/** Until the phone has drawn a change of the screen, its reader does not find what is new. */
const DRAWN_MS = 100;
let timer: ReturnType<typeof setTimeout>;

/**
 * The ref of the first element in what opens over a screen without being a window of its own, which the system would see to.
 * A reader goes on there, and when it closes at the control pressed last of those that are still there.
 */
export function readerFocus(first: HostInstance | null): void {
  clearTimeout(timer);
  timer = setTimeout(async () => {
    const place = (await screenReader.isOn().catch(() => false)) && (first ?? pressedLast());
    if (place) screenReader.moveTo(place);
  }, DRAWN_MS);
}
