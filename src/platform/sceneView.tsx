import { GLView } from 'expo-gl';
import { useState } from 'react';
import { PixelRatio, StyleSheet, View } from 'react-native';
import type { SceneViewProps } from './sceneContract';
import { useSceneRoot } from './sceneRoot';

// The phone's script engine has none. The 3D library only drops small notes with it on things that nobody has disposed of.
globalThis.FinalizationRegistry ??= class {
  register(): void {}
  unregister(): boolean {
    return false;
  }
} as unknown as FinalizationRegistryConstructor;

/** The part of the phone's graphics context that is used here. */
type PhoneContext = {
  drawingBufferWidth: number;
  drawingBufferHeight: number;
  UNPACK_FLIP_Y_WEBGL: number;
  UNPACK_ALIGNMENT: number;
  pixelStorei(name: number, value: number | boolean): void;
  endFrameEXP(): void;
};

export function SceneView(props: SceneViewProps) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  // The phone takes the surface away whenever the app leaves the screen, and brings another one when it comes back.
  const [canvas, setCanvas] = useState<HTMLCanvasElement | null>(null);
  useSceneRoot(canvas, size, PixelRatio.get(), {
    ...props,
    onCreated(scene) {
      const context = scene.gl.getContext() as unknown as PhoneContext;
      const draw = scene.gl.render.bind(scene.gl);
      scene.gl.render = (...picture) => {
        draw(...picture);
        context.endFrameEXP();
      };
      props.onCreated?.(scene);
    },
  });
  return (
    // A view that React Native folds away and brings back would lose its surface on the way.
    <View collapsable={false} style={StyleSheet.absoluteFill} onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)}>
      {size.width > 0 && (
        <GLView style={StyleSheet.absoluteFill} onContextCreate={(context) => setCanvas(canvasOf(context as unknown as PhoneContext))} />
      )}
    </View>
  );
}

/** What the 3D library asks of a canvas. */
function canvasOf(context: PhoneContext): HTMLCanvasElement {
  const known = [context.UNPACK_FLIP_Y_WEBGL, context.UNPACK_ALIGNMENT];
  const setPixelStore = context.pixelStorei.bind(context);
  // The others have no effect here, and each would write a line to the log.
  context.pixelStorei = (name, value) => {
    if (known.includes(name)) setPixelStore(name, value);
  };
  const canvas = {
    width: context.drawingBufferWidth,
    height: context.drawingBufferHeight,
    style: {},
    getContext: () => context,
    addEventListener() {},
    removeEventListener() {},
  };
  return canvas as unknown as HTMLCanvasElement;
}
