import { fileURLToPath } from 'node:url';
import { build } from 'esbuild';

/** A file of this folder as a script for the app's page. */
export async function browserScript(file: string): Promise<string> {
  const { outputFiles } = await build({
    entryPoints: [fileURLToPath(new URL(file, import.meta.url))],
    bundle: true,
    write: false,
    format: 'iife',
    resolveExtensions: ['.web.tsx', '.web.ts', '.tsx', '.ts', '.js', '.json'],
    alias: { 'react-native': 'react-native-web' },
    define: { 'process.env.EXPO_OS': '"web"', __DEV__: 'false' },
  });
  return outputFiles[0]!.text;
}
