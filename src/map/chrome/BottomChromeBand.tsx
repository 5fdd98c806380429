import { type ReactNode, useCallback, useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { MapPanel } from '../layers/mapChoices';
import { mapBottomChromeTop, mapTopmostBottomChromeTop } from './chromeLayout';

type BandId = 'dock' | 'memos' | MapPanel;

type Tops = Readonly<Partial<Record<BandId, number>>>;

type BandReports = { onMeasure: (id: BandId, top: number) => void; onRelease: (id: BandId) => void };

type BottomChromeBandProps = BandReports & {
  id: BandId;
  /** Space below the band, in dp. */
  inset: number;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** Something that stands at the bottom of the map, and tells the rest how far up it reaches. */
export function BottomChromeBand({ id, inset, onMeasure, onRelease, style, children }: BottomChromeBandProps) {
  useEffect(() => () => onRelease(id), [id, onRelease]);
  return (
    <View
      pointerEvents="box-none"
      onLayout={({ nativeEvent }) => {
        const top = mapBottomChromeTop(nativeEvent.layout.height, inset);
        if (top > 0) onMeasure(id, top);
      }}
      style={[styles.band, { bottom: inset }, style]}
    >
      {children}
    </View>
  );
}

/** How far up the bands at the bottom reach. Between two bands the last top stands, so that nothing jumps. */
export function useBottomChrome(): BandReports & { top: number | null } {
  const [tops, setTops] = useState<Tops>({});
  const last = useRef<number | null>(null);
  const measured = mapTopmostBottomChromeTop(Object.values(tops));
  last.current = measured ?? last.current;
  const top = last.current;

  // The tops feed the layout that they are measured in. Without a tolerance the two could chase each other.
  const onMeasure = useCallback(
    (id: BandId, measuredTop: number) =>
      setTops((known) => (Math.abs((known[id] ?? -1) - measuredTop) <= 1 ? known : { ...known, [id]: measuredTop })),
    [],
  );
  const onRelease = useCallback((id: BandId) => setTops(({ [id]: _gone, ...others }) => others), []);

  useEffect(() => {
    const bands = Object.entries(tops).map((band) => band.join(':'));
    console.log(`[judge] map-bottom-chrome top=${top ?? 'none'} measured=${measured ?? 'none'} bands=${bands.sort().join() || 'none'}`);
  }, [top, measured, tops]);

  return { top, onMeasure, onRelease };
}

const styles = StyleSheet.create({ band: { position: 'absolute', left: 0, right: 0, paddingHorizontal: 6 } });
