import { createRoot, extend, flushSync, type ReconcilerRoot } from '@react-three/fiber';
import { Component, type ReactNode, useLayoutEffect, useState } from 'react';
import * as THREE from 'three';
import type { SceneViewProps } from './sceneContract';

extend(THREE as never);

export type SurfaceSize = { width: number; height: number };

/** Draws a scene on a canvas, or on what stands in for one. What fails in the scene fails here, in reach of the app's error boundary. */
export function useSceneRoot(
  canvas: HTMLCanvasElement | null,
  { width, height }: SurfaceSize,
  pixelRatio: number,
  { camera, children, onCreated }: SceneViewProps,
): (failure: unknown) => void {
  const [made, setMade] = useState<{ root: ReconcilerRoot<HTMLCanvasElement>; on: HTMLCanvasElement } | null>(null);
  const [failure, setFailure] = useState<{ reason: unknown } | null>(null);
  if (failure) throw failure.reason;

  useLayoutEffect(() => {
    if (!canvas) return;
    const root = createRoot(canvas);
    setMade({ root, on: canvas });
    // At once: what the scene shares with the one on the next canvas must be free for it.
    return () => flushSync(() => root.unmount());
  }, [canvas]);

  useLayoutEffect(() => {
    // The root of a canvas that is gone would come back to life.
    if (!made || made.on !== canvas || width === 0 || height === 0) return;
    const { root } = made;
    root.configure({
      frameloop: 'never',
      size: { width, height, top: 0, left: 0 },
      dpr: pixelRatio,
      // Keeps snow white: the library's own choice would turn it grey.
      gl: { alpha: false, antialias: true, toneMapping: THREE.NeutralToneMapping },
      // Drawn anew only when the scene asks for it.
      shadows: { type: THREE.PCFShadowMap, autoUpdate: false },
      camera,
      onCreated,
    });
    root.render(<SceneBoundary onFailure={(reason) => setFailure({ reason })}>{children}</SceneBoundary>);
  });

  return (reason) => setFailure({ reason });
}

class SceneBoundary extends Component<{ children: ReactNode; onFailure: (reason: unknown) => void }> {
  state = { failed: false };
  static getDerivedStateFromError = () => ({ failed: true });
  componentDidCatch(reason: unknown): void {
    this.props.onFailure(reason);
  }
  render(): ReactNode {
    return this.state.failed ? null : this.props.children;
  }
}
