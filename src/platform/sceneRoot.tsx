import { createRoot, extend, type ReconcilerRoot } from '@react-three/fiber';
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
  const [root, setRoot] = useState<ReconcilerRoot<HTMLCanvasElement> | null>(null);
  const [failure, setFailure] = useState<{ reason: unknown } | null>(null);
  if (failure) throw failure.reason;

  useLayoutEffect(() => {
    if (!canvas) return;
    const made = createRoot(canvas);
    setRoot(made);
    return () => made.unmount();
  }, [canvas]);

  useLayoutEffect(() => {
    if (!root || width === 0 || height === 0) return;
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
