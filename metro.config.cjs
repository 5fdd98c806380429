const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
const { getTransformOptions } = config.transformer;

// A module runs when something of it is first used, so that the start pays only for the first screen.
config.transformer.getTransformOptions = async (...entries) => {
  const options = await getTransformOptions?.(...entries);
  return { ...options, transform: { ...options?.transform, inlineRequires: true } };
};

// Two libraries come in several editions, of which these serve the phone and the browser alike. Of the first there must be
// only one in the app. The phone edition of the second would replace the app's functions for blobs.
const EDITIONS = {
  three: join(__dirname, 'node_modules/three/build/three.module.js'),
  '@react-three/fiber': require.resolve('@react-three/fiber/dist/react-three-fiber.cjs.js'),
};
config.resolver.resolveRequest = (context, name, platform) =>
  name in EDITIONS ? { type: 'sourceFile', filePath: EDITIONS[name] } : context.resolveRequest(context, name, platform);

// The settings of a build are written into the transformed modules. The cache must not hand those of an earlier build to this one.
config.cacheVersion = JSON.stringify(
  Object.entries(process.env)
    .filter(([name]) => name.startsWith('EXPO_PUBLIC_'))
    .sort(),
);

module.exports = config;
