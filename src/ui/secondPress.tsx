import { useEffect, useRef } from 'react';
import { type GestureResponderEvent, Pressable, StyleSheet, View, type ViewProps } from 'react-native';
import { valueStore } from '@/core/store';
import { useStore } from './hooks';

// Cold fingers press twice. When the first press has closed a modal or a box, the second meets what is in its place now, which
// nobody has had the time to see. That one place takes no press for a moment; all others do.

const SECOND_PRESS_MS = 400;
/** Half the side of the place, in dp: the second press lands beside the first. */
const REACH = 32;

type Place = { x: number; y: number };

let lastPress: Place | null = null;
const shielded = valueStore<Place | null>(null);

/** Looks at where each press begins, and leaves it to whom it belongs. */
export function notePress({ nativeEvent: { pageX, pageY } }: GestureResponderEvent): boolean {
  lastPress = { x: pageX, y: pageY };
  return false;
}

/** What was pressed last has gone. A box that closes together with its modal finds the place shielded already. */
export function shieldLastPress(): void {
  if (lastPress) shielded.set(lastPress);
  lastPress = null;
}

/** A part of a screen that gives its place to others once something in it was pressed. */
export function PassingBox(props: ViewProps) {
  useEffect(() => shieldLastPress, []);
  return <View onStartShouldSetResponderCapture={notePress} {...props} />;
}

/** For what stays and would do something else at the second press: it does nothing then. */
export function useFirstPress<Arguments extends unknown[]>(act: (...given: Arguments) => void): (...given: Arguments) => void {
  const pressedAt = useRef(Number.NEGATIVE_INFINITY);
  return (...given) => {
    const now = performance.now();
    if (now - pressedAt.current < SECOND_PRESS_MS) return;
    pressedAt.current = now;
    act(...given);
  };
}

/** Stands above all screens, and again above what each modal holds. */
export function SecondPressShield() {
  const place = useStore(shielded);
  useEffect(() => {
    if (!place) return;
    const timer = setTimeout(() => shielded.set(null), SECOND_PRESS_MS);
    return () => clearTimeout(timer);
  }, [place]);
  return place && <Pressable aria-hidden focusable={false} style={[styles.shield, { left: place.x - REACH, top: place.y - REACH }]} />;
}

const styles = StyleSheet.create({ shield: { position: 'absolute', width: 2 * REACH, height: 2 * REACH } });
