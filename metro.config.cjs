const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
const { getTransformOptions } = config.transformer;

// A module runs when something of it is first used, so that the start pays only for the first screen.
config.transformer.getTransformOptions = async (...entries) => {
  const options = await getTransformOptions?.(...entries);
  return { ...options, transform: { ...options?.transform, inlineRequires: true } };
};

module.exports = config;
