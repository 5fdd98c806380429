import { useEffect, useRef, useState } from 'react';

// Stands in for the phone's surface: a canvas whose context can do no more than the phone's, and fails where that fails.

/** What the phone's context declares, and what it only declares; read from its sources. */
declare const DECLARED: readonly string[];
declare const NOT_IMPLEMENTED: readonly string[];

declare global {
  interface Window {
    replaceSurface(): void;
  }
}

type Call = (...values: unknown[]) => unknown;
type Context = Record<string, unknown>;

/** A picture file, which the phone decodes by itself. */
const isFile = (value: unknown): boolean => typeof (value as { localUri?: unknown } | null)?.localUri === 'string';
const isData = (value: unknown): boolean => value === null || ArrayBuffer.isView(value) || value instanceof ArrayBuffer || isFile(value);
const lastIsData = (values: unknown[]): boolean => isData(values.at(-1));
/** Pictures come as pixels, and of a buffer only the whole of what is handed over counts. */
const TAKES: Record<string, (values: unknown[]) => boolean> = {
  texImage2D: lastIsData,
  texSubImage2D: lastIsData,
  texImage3D: lastIsData,
  texSubImage3D: lastIsData,
  bufferData: ({ length }) => length === 3,
  bufferSubData: ({ length }) => length === 3,
  getParameter: ([name]) => !BINDINGS.has(name),
};
const BINDINGS = new Set<unknown>([
  WebGL2RenderingContext.DRAW_FRAMEBUFFER_BINDING,
  WebGL2RenderingContext.READ_FRAMEBUFFER_BINDING,
  WebGL2RenderingContext.RENDERBUFFER_BINDING,
  WebGL2RenderingContext.TEXTURE_BINDING_2D,
  WebGL2RenderingContext.VERTEX_ARRAY_BINDING,
]);
const EXTENSIONS = ['EXT_color_buffer_float', 'OES_texture_float_linear'];

function phoneContext(real: WebGL2RenderingContext): Context {
  const context: Context = {};
  for (const name in real) {
    const value = real[name as keyof WebGL2RenderingContext];
    if (typeof value === 'number') context[name] = value;
  }
  for (const name of DECLARED) {
    const call = real[name as keyof WebGL2RenderingContext] as Call | undefined;
    context[name] = (...values: unknown[]) => {
      if (NOT_IMPLEMENTED.includes(name) || TAKES[name]?.(values) === false) throw new Error(`the phone cannot do ${name}`);
      if (isFile(values.at(-1))) values.splice(-1, 1, whitePixels(values));
      return call?.apply(real, values) ?? null;
    };
  }
  context.getExtension = (name: string) => (EXTENSIONS.includes(name) ? real.getExtension(name) && {} : null);
  return context;
}

/** In place of the picture that `texSubImage2D` is called with. */
const whitePixels = ([, , , , width, height]: unknown[]): Uint8Array => new Uint8Array(4 * Number(width) * Number(height)).fill(255);

/** As on the phone, a surface that comes back to the screen is another one. */
export function GLView({ onContextCreate }: { onContextCreate: (context: Context) => void }) {
  const [surface, setSurface] = useState(0);
  const canvas = useRef<HTMLCanvasElement>(null);
  useEffect(() => {
    window.replaceSurface = () => setSurface((last) => last + 1);
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: told once for every surface
  useEffect(() => onContextCreate(phoneContext(canvas.current!.getContext('webgl2', { preserveDrawingBuffer: true })!)), [surface]);
  return <canvas key={surface} ref={canvas} width={innerWidth} height={innerHeight} />;
}
