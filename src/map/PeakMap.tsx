import { type ComponentProps, lazy, Suspense } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { C } from '@/ui/tokens';
import type { ViewMode } from './mapPreferences';
import type { useSceneInputs } from './useSceneInputs';

// The two renderers are the largest parts of the app. Each is fetched when it is first needed.
const importers = { '2d': () => import('./FieldMap2D'), '3d': () => import('@/map3d/Map3D') };
const FieldMap2D = lazy(async () => ({ default: (await importers['2d']()).NativeFieldMap2D }));
const Map3D = lazy(async () => ({ default: (await importers['3d']()).Map3D }));

/** To be called while the terrain loads, once the screen around the map stands. A failure shows when the map is drawn. */
export const preparePeakMap = (view: ViewMode): void => void importers[view]().catch(() => {});

type PeakMapProps = ComponentProps<typeof FieldMap2D> & {
  view: ViewMode;
  /** What only the 3D view shows. */
  scene: ReturnType<typeof useSceneInputs>;
};

/** A failure of the map stays here: the controls around it go on working. */
export function PeakMap({ view, scene, ...inputs }: PeakMapProps) {
  return (
    <ErrorBoundary>
      <Suspense
        fallback={
          <View style={styles.centred}>
            <ActivityIndicator size="large" color={C.accent} />
          </View>
        }
      >
        {view === '2d' ? <FieldMap2D {...inputs} /> : <Map3D {...inputs} {...scene} />}
      </Suspense>
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({ centred: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
