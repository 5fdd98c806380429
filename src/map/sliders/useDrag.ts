import { useEffect, useMemo, useRef, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { clamp } from '@/core/numbers';
import { createPacer } from './pacer';

type DragOptions = {
  /** What its owner holds. While a finger is down, the finger's own value counts. */
  value: number;
  /** The value at a place on the track, from 0 to 1. */
  valueAt: (fraction: number) => number;
  gapMs: () => number;
  onChange: (value: number) => void;
  onStart?: () => void;
};

/** A value that a finger moves along a track, from the first touch on. */
export function useDrag(options: DragOptions) {
  const latest = useRef(options);
  latest.current = options;
  const [dragged, setDragged] = useState<number | null>(null);
  const [width, setWidth] = useState(0);
  const widthNow = useRef(0);

  const pacer = useMemo(
    () =>
      createPacer<number>(
        () => latest.current.gapMs(),
        (value) => latest.current.onChange(value),
      ),
    [],
  );
  useEffect(() => pacer.stop, [pacer]);

  const gesture = useMemo(() => {
    let last: number | null = null;
    const follow = ({ x }: { x: number }) => {
      if (widthNow.current <= 0) return;
      last = latest.current.valueAt(clamp(x / widthNow.current, 0, 1));
      setDragged(last);
      pacer.move(last);
    };
    return Gesture.Pan()
      .minDistance(0)
      .shouldCancelWhenOutside(false)
      .onBegin((touch) => {
        latest.current.onStart?.();
        follow(touch);
      })
      .onUpdate(follow)
      .onFinalize(() => {
        if (last !== null) pacer.finish(last);
        last = null;
        setDragged(null);
      });
  }, [pacer]);

  return {
    shown: dragged ?? options.value,
    width,
    gesture,
    onLayout({ nativeEvent }: LayoutChangeEvent) {
      widthNow.current = nativeEvent.layout.width;
      setWidth(nativeEvent.layout.width);
    },
  };
}
