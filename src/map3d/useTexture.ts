import { useEffect, useState } from 'react';
import type { Texture } from 'three';

const LOADING = { texture: null as Texture | null, settled: false };

/** A texture of the component's own. `settled`: it is there, or will not come. Keep `load` the same function. */
export function useTexture(load: () => Promise<Texture | null>): typeof LOADING {
  const [state, setState] = useState(LOADING);
  useEffect(() => {
    let wanted = true;
    let made: Texture | null = null;
    setState(LOADING);
    load()
      .catch(() => null)
      .then((texture) => {
        if (!wanted) {
          texture?.dispose();
          return;
        }
        made = texture;
        setState({ texture, settled: true });
      });
    return () => {
      wanted = false;
      made?.dispose();
    };
  }, [load]);
  return state;
}
