import configPlugins from 'expo/config-plugins.js';
import { replaceOnce } from './replaceOnce.js';

const { withAppBuildGradle } = configPlugins;

/**
 * Signs the upload build with the deployment's own key. Everything about the key comes from the environment of the build
 * (KELVARON_UPLOAD_STORE_FILE, _STORE_PASSWORD, _KEY_ALIAS, _KEY_PASSWORD); without it, release builds stay signed for debugging.
 */
const SIGNING_CONFIG = `
        upload {
            storeFile System.getenv('KELVARON_UPLOAD_STORE_FILE') ? file(System.getenv('KELVARON_UPLOAD_STORE_FILE')) : null
            storePassword System.getenv('KELVARON_UPLOAD_STORE_PASSWORD')
            keyAlias System.getenv('KELVARON_UPLOAD_KEY_ALIAS')
            keyPassword System.getenv('KELVARON_UPLOAD_KEY_PASSWORD')
        }`;
const CHOICE = "signingConfig System.getenv('KELVARON_UPLOAD_STORE_FILE') ? signingConfigs.upload : signingConfigs.debug";

export function addUploadSigning(buildGradle) {
  const withConfig = replaceOnce(buildGradle, /signingConfigs\s*\{/, (match) => match + SIGNING_CONFIG);
  return replaceOnce(
    withConfig,
    /(buildTypes\s*\{[\s\S]*?release\s*\{[\s\S]*?)signingConfig signingConfigs\.debug/,
    (_, before) => before + CHOICE,
  );
}

export default function withUploadSigning(config) {
  return withAppBuildGradle(config, (build) => {
    build.modResults.contents = addUploadSigning(build.modResults.contents);
    return build;
  });
}
