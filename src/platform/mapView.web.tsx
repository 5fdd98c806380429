import { type ComponentType, useEffect, useState } from 'react';
import type { MapViewProps } from './mapContract';

/** The renderer is the largest part of the app in a browser: it is fetched with the first map. */
export function MapView(map: MapViewProps) {
  const [loaded, setLoaded] = useState<{ Renderer: ComponentType<MapViewProps> } | { error: unknown } | null>(null);
  useEffect(() => {
    import('./browserMap.web').then(
      ({ BrowserMapView }) => setLoaded({ Renderer: BrowserMapView }),
      (error) => setLoaded({ error }),
    );
  }, []);
  if (!loaded) return null;
  if ('error' in loaded) throw loaded.error;
  return <loaded.Renderer {...map} />;
}
