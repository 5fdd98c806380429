// Imports go down the layers, never up, and only src/platform/ knows the phone or the browser.
import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { ROOT } from './tools.mjs';

const SRC = join(ROOT, 'src');
const LAYERS = [
  ['platform'],
  ['core'],
  ['ui', 'backend'],
  ['plan', 'recording', 'conditions', 'terrain', 'baseMap'],
  ['map', 'map3d', 'trips', 'record', 'party', 'community', 'guides', 'powder', 'settings'],
  ['app'],
];
const levelOf = (folder) => LAYERS.findIndex((layer) => layer.includes(folder));

/** Libraries that run on the phone and in the browser alike and may be used anywhere above the phone layer. */
const SHARED_LIBRARIES =
  /^(react|react\/.*|@expo\/vector-icons(\/.*)?|expo-font|react-native-svg|react-native-gesture-handler|react-native-safe-area-context|three(\/.*)?|@react-three\/fiber|valibot|@react-navigation\/.*|@supabase\/realtime-js)$/;
/** What React Native offers of the phone itself; src/platform/ has its own, better behaved ones. */
const PHONE_APIS =
  /\b(Alert|AccessibilityInfo|AppState|BackHandler|Clipboard|Linking|NativeModules|PermissionsAndroid|Platform|Share|Vibration)\b/;

const files = readdirSync(SRC, { recursive: true }).filter(
  (name) => /\.tsx?$/.test(name) && !/\.(test|node)\.tsx?$/.test(name) && !name.endsWith('.d.ts'),
);
const faults = [];

for (const file of files) {
  const folder = file.split(/[\\/]/)[0];
  const text = readFileSync(join(SRC, file), 'utf8');
  if (levelOf(folder) < 0) faults.push(`${file}: the folder ${folder} belongs to no layer`);
  for (const [, names = '', from] of text.matchAll(/^(?:import|export) (?:([^'"=;]*?) from )?'([^']+)'/gm)) {
    const target = from.startsWith('@/') ? from.slice(2) : from.startsWith('.') ? relative(SRC, join(SRC, dirname(file), from)) : null;
    if (target) {
      if (levelOf(target.split(/[\\/]/)[0]) > levelOf(folder)) faults.push(`${file}: imports upwards from ${target}`);
    } else if (folder !== 'platform' && !names.startsWith('type ')) {
      const phoneApi = from === 'react-native' && PHONE_APIS.exec(names)?.[0];
      if (phoneApi) faults.push(`${file}: ${phoneApi} of react-native belongs in src/platform/`);
      else if (from !== 'react-native' && !SHARED_LIBRARIES.test(from)) faults.push(`${file}: ${from} belongs in src/platform/`);
    }
  }
}

for (const fault of faults) console.error(fault);
process.exit(faults.length > 0 ? 1 : 0);
