import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { SceneViewProps } from './sceneContract';
import { useSceneRoot } from './sceneRoot';

const MOST_PIXEL_RATIO = 2;

export function SceneView(props: SceneViewProps) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
  const fail = useEffectEvent(useSceneRoot(canvas, size, Math.min(MOST_PIXEL_RATIO, window.devicePixelRatio), props));
  useEffect(() => {
    const lose = () => fail(new Error('The graphics context was lost'));
    canvas?.addEventListener('webglcontextlost', lose);
    return () => canvas?.removeEventListener('webglcontextlost', lose);
  }, [canvas]);
  return (
    <View style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      <canvas ref={setCanvas} style={{ position: 'absolute', width: '100%', height: '100%' }} />
    </View>
  );
}
