import { type RefObject, useEffect } from 'react';
import type { HostInstance } from 'react-native';
import { screenReader } from '@/platform/screenReader';
import { useStore } from './hooks';
import { createSystemSwitch } from './systemSwitch';

const store = createSystemSwitch({ read: () => screenReader.isOn(), listen: (onChange) => screenReader.onChange(onChange) }, false);

/** Whether the system reads the screen out, to somebody who cannot use gestures on a picture. */
export const useScreenReader = (): boolean => useStore(store);

/** By name. A control that makes way for what it opens comes back under its old name. */
const controls = new Map<string, RefObject<HostInstance | null>>();
/** Names of controls, the one pressed last at the end. */
const pressed = new Set<string>();

/** Lets a reader return to a control that was pressed. */
export function useReturnPoint(name: string | undefined, control: RefObject<HostInstance | null>): void {
  useEffect(() => {
    if (!name) return;
    controls.set(name, control);
    return () => {
      if (controls.get(name) === control) controls.delete(name);
    };
  }, [name, control]);
}

export function rememberPressed(name: string | undefined): void {
  if (!name) return;
  pressed.delete(name);
  pressed.add(name);
}

const pressedLast = (): HostInstance | undefined => [...pressed].reverse().flatMap((name) => controls.get(name)?.current ?? [])[0];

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
