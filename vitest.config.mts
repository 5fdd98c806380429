import { fileURLToPath } from 'node:url';
import { transformWithOxc } from 'vite';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
  plugins: [
    {
      // Expo's packages ship JSX in .js files.
      name: 'jsx-in-js',
      enforce: 'pre',
      transform: (code, id) =>
        /node_modules\/(@expo|expo)[^?]*\.js$/.test(id) ? transformWithOxc(code, id, { lang: 'jsx', jsx: { runtime: 'automatic' } }) : null,
    },
    {
      // Waits for fonts on a timer that outlives the test's document. Here there are none to wait for.
      name: 'no-fonts',
      enforce: 'pre',
      load: (id) => (id.includes('fontfaceobserver') ? 'export default class { load = () => new Promise(() => {}) }' : null),
    },
  ],
  resolve: {
    alias: [
      { find: /^@\//, replacement: fileURLToPath(new URL('./src/', import.meta.url)) },
      { find: /^react-native$/, replacement: 'react-native-web' },
    ],
    extensions: ['.node.ts', '.web.tsx', '.web.ts', '.web.js', '.web.mjs', '.tsx', '.ts', '.js', '.mjs', '.json'],
    mainFields: ['module', 'main'],
  },
  test: {
    include: ['{src,sandbox}/**/*.test.{ts,tsx}'],
    environment: 'happy-dom',
    globalSetup: 'scripts/unitTestFolder.ts',
    setupFiles: 'scripts/patientTests.ts',
    // Ends a test that hangs; a busy machine must not fail one.
    testTimeout: 240_000,
    hookTimeout: 240_000,
    server: { deps: { inline: [/react-native/, /expo/, /@react-navigation/, /fontfaceobserver/] } },
  },
});
