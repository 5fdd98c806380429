import { type ComponentProps, type ComponentType, memo } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Map3DProps } from '@/map3d/Map3D';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { C } from '@/ui/tokens';
import { useLoaded } from '@/ui/useLoaded';
import type { ViewMode } from '../layers/mapPreferences';

// The two renderers are the largest parts of the app. Each is fetched when it is first needed.
const views = {
  '2d': fetchedView(async () => (await import('../flat/FieldMap2D')).NativeFieldMap2D),
  '3d': fetchedView(async () => {
    const { Map3D } = await import('@/map3d/Map3D');
    // What else changes on the screen, such as its clock, does not make it draw the mountain again. The view is a component of
    // its own in there: React 19.2 lets the effect events of a memoized one see the values of its first drawing only.
    return memo((inputs: Map3DProps) => <Map3D {...inputs} />);
  }),
};
const FieldMap2D = views['2d'].View;
const Map3D = views['3d'].View;

/** To be called while the terrain loads, once the screen around the map stands. A failure shows when the map is drawn. */
export const preparePeakMap = (view: ViewMode): void => void views[view].fetch().catch(() => {});

type PeakMapProps = ComponentProps<typeof FieldMap2D> & {
  view: ViewMode;
  /** What only the one or the other view shows. Neither is drawn anew for what the other is told. */
  flat: Partial<ComponentProps<typeof FieldMap2D>>;
  scene: Partial<Map3DProps>;
};

/** A failure of the map stays here: the controls around it go on working, and lead to the other view. */
export const PeakMap = ({ view, flat, scene, ...inputs }: PeakMapProps) => (
  <ErrorBoundary key={view}>{view === '2d' ? <FieldMap2D {...inputs} {...flat} /> : <Map3D {...inputs} {...scene} />}</ErrorBoundary>
);

/** React's `lazy` would keep a failure for good; this asks for the view again whenever it is drawn afresh. */
function fetchedView<Props extends object>(importView: () => Promise<ComponentType<Props>>) {
  let Fetched: ComponentType<Props> | null = null;
  const fetch = async () => {
    const imported = await importView();
    // Another component in its place, even an equal one, would build the whole view anew.
    Fetched ??= imported;
  };
  function View(inputs: Props) {
    const { error } = useLoaded(fetch);
    if (error) throw error;
    return Fetched ? <Fetched {...inputs} /> : <Waiting />;
  }
  return { fetch, View };
}

const Waiting = () => (
  <View style={styles.centred}>
    <ActivityIndicator size="large" color={C.accent} />
  </View>
);

const styles = StyleSheet.create({ centred: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
