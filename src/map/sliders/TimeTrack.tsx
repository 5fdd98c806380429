import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import { clamp } from '@/core/numbers';
import { C } from '@/ui/tokens';
import { edgeOn, weatherPanelLayout } from './sliderScale';
import type { useDrag } from './useDrag';

type TimeTrackProps = {
  drag: ReturnType<typeof useDrag>;
  testID: string;
  /** For screen readers, which move the slider step by step. */
  label: string;
  hint?: string;
  valueText: string;
  /** Where the slider stands between its ends, in whole figures. */
  range?: { least: number; most: number; now: number };
  onStep: (action: 'increment' | 'decrement') => void;
  children: ReactNode;
};

const STEPS = [{ name: 'increment' }, { name: 'decrement' }];

/** The part of a slider that takes the finger. The track lies at its top; its children are the marks, and the thumb once it has a width. */
export function TimeTrack({ drag, testID, label, hint, valueText, range, onStep, children }: TimeTrackProps) {
  const { fontScale } = useWindowDimensions();
  return (
    <GestureDetector gesture={drag.gesture}>
      <View
        accessible
        collapsable={false}
        testID={testID}
        role="slider"
        aria-label={label}
        accessibilityHint={hint}
        aria-valuetext={valueText}
        aria-valuemin={range?.least}
        aria-valuemax={range?.most}
        aria-valuenow={range?.now}
        accessibilityActions={STEPS}
        onAccessibilityAction={({ nativeEvent: { actionName } }) => {
          if (actionName === 'increment' || actionName === 'decrement') onStep(actionName);
        }}
        onLayout={drag.onLayout}
        style={[styles.area, { height: weatherPanelLayout(fontScale).sliderHeight }]}
      >
        {children}
      </View>
    </GestureDetector>
  );
}

/** Names places under the track, as many as fit beside each other. */
export function TrackMarks({ trackW, marks }: { trackW: number; marks: readonly { at: number; text: string }[] }) {
  const markW = MARK_W * useThumbScale();
  let free = 0;
  return marks.map(({ at, text }) => {
    const left = edgeOn(trackW, at, markW);
    if (left < free) return null;
    free = left + markW;
    return (
      <Text key={at} maxFontSizeMultiplier={MOST_THUMB_SCALE} style={[TRACK.mark, { width: markW, left }]}>
        {text}
      </Text>
    );
  });
}

type TextThumbProps = {
  trackW: number;
  /** From 0 to 1. */
  at: number;
  /** At the usual text size. */
  width: number;
  text: string;
};

/** Grows with its text, as far as the track is high enough. */
export function TextThumb({ trackW, at, width, text }: TextThumbProps) {
  const thumbW = width * useThumbScale();
  return (
    <View style={[TRACK.thumb, styles.textThumb, { left: edgeOn(trackW, at, thumbW), width: thumbW }]}>
      <Text maxFontSizeMultiplier={MOST_THUMB_SCALE} numberOfLines={1} style={styles.thumbText}>
        {text}
      </Text>
    </View>
  );
}

const MARK_W = 33;
export const TRACK_H = 28;

const MOST_THUMB_SCALE = 1.5;
const useThumbScale = (): number => clamp(useWindowDimensions().fontScale, 1, MOST_THUMB_SCALE);

/** What the sliders have in common. */
export const TRACK = StyleSheet.create({
  groove: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    height: TRACK_H,
    overflow: 'hidden',
    borderRadius: 8,
    backgroundColor: 'rgba(255,255,255,.1)',
  },
  thumb: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: C.sel,
  },
  mark: {
    position: 'absolute',
    top: TRACK_H + 1,
    textAlign: 'center',
    fontSize: 11,
    lineHeight: 14,
    fontVariant: ['tabular-nums'],
    color: C.body,
  },
});

const styles = StyleSheet.create({
  area: { flex: 1, minWidth: 0 },
  textThumb: { top: 2, height: TRACK_H - 4 },
  thumbText: { fontSize: 11.5, lineHeight: 16, fontWeight: '800', fontVariant: ['tabular-nums'], color: C.selInk },
});
