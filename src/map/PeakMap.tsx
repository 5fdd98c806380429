import { type ComponentProps, lazy, Suspense } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { C } from '@/ui/tokens';

const importFieldMap = () => import('./FieldMap2D');
const FieldMap2D = lazy(async () => ({ default: (await importFieldMap()).NativeFieldMap2D }));

/**
 * The map renderer is the largest part of the app. It is fetched while the terrain loads, once the screen around it stands;
 * a failure shows when the map is drawn.
 */
export const preparePeakMap = (): void => void importFieldMap().catch(() => {});

/** A failure of the map stays here: the controls around it go on working. */
export function PeakMap(inputs: ComponentProps<typeof FieldMap2D>) {
  return (
    <ErrorBoundary>
      <Suspense
        fallback={
          <View style={styles.centred}>
            <ActivityIndicator size="large" color={C.accent} />
          </View>
        }
      >
        <FieldMap2D {...inputs} />
      </Suspense>
    </ErrorBoundary>
  );
}

const styles = StyleSheet.create({ centred: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
