import { type RefCallback, type RefObject, useCallback, useEffect, useRef } from 'react';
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

/** Lets a reader return to a control after it was pressed. */
export function useReturnPoint(name: string | undefined, control: RefObject<HostInstance | null>): { notePress: () => void } {
  useEffect(() => {
    if (!name) return;
    controls.set(name, control);
    return () => {
      if (controls.get(name) === control) controls.delete(name);
    };
  }, [name, control]);
  return {
    notePress() {
      if (!name) return;
      pressed.delete(name);
      pressed.add(name);
    },
  };
}

/**
 * For what opens over a screen without being a window of its own, which the system would see to: a reader goes on at the
 * element that takes the ref, and when that closes at the control pressed last of those that are still there.
 */
export function useReaderFocus(): RefCallback<HostInstance> {
  const first = useRef<HostInstance>(null);
  useEffect(() => {
    moveReader(() => first.current);
    return () => moveReader(() => [...pressed].reverse().flatMap((name) => controls.get(name)?.current ?? [])[0]);
  }, []);
  return useCallback((element) => {
    first.current = element;
  }, []);
}

/** Until the phone has drawn a change of the screen, its reader does not find what is new. */
const DRAWN_MS = 100;
let timer: ReturnType<typeof setTimeout>;

function moveReader(find: () => HostInstance | null | undefined): void {
  clearTimeout(timer);
  timer = setTimeout(async () => {
    const place = (await screenReader.isOn().catch(() => false)) && find();
    if (place) screenReader.moveTo(place);
  }, DRAWN_MS);
}
