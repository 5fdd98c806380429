import { useCallback, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';

export type BoxSize = { width: number; height: number };

/** The laid-out size of a view in whole units; null until it has one. Hand `onLayout` to the view. */
export function useBoxSize(): [BoxSize | null, (event: LayoutChangeEvent) => void] {
  const [size, setSize] = useState<BoxSize | null>(null);
  const onLayout = useCallback(({ nativeEvent }: LayoutChangeEvent) => {
    const width = Math.round(nativeEvent.layout.width);
    const height = Math.round(nativeEvent.layout.height);
    setSize((last) => (last?.width === width && last.height === height ? last : { width, height }));
  }, []);
  return [size && size.width > 0 && size.height > 0 ? size : null, onLayout];
}
