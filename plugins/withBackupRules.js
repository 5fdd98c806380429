import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import configPlugins from 'expo/config-plugins.js';

const { AndroidConfig, withAndroidManifest, withDangerousMod } = configPlugins;

/**
 * The folders of what only this phone has: the database with the logbook, the journals of unfinished tours, and the photos of memo
 * drafts. Maps and mountains can be downloaded again, and with them the app would exceed the 25 MB above which the system saves
 * nothing of it. What modules remember of this phone, such as its running location tasks, is not for another one.
 */
const SAVED_FOLDERS = ['SQLite', 'tours', 'community'];

const section = (tag) => `<${tag}>${SAVED_FOLDERS.map((path) => `<include domain="file" path="${path}" />`).join('')}</${tag}>`;

/** By the attribute of the manifest that names the file: up to Android 11, and from Android 12 on. */
const RULES = {
  fullBackupContent: section('full-backup-content'),
  dataExtractionRules: `<data-extraction-rules>${section('cloud-backup')}${section('device-transfer')}</data-extraction-rules>`,
};

const fileName = (attribute) => attribute.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);

/** Lets the system take the user's own data, and nothing else, to their next phone. */
export default function withBackupRules(config) {
  const named = withAndroidManifest(config, (manifest) => {
    const { $: application } = AndroidConfig.Manifest.getMainApplicationOrThrow(manifest.modResults);
    for (const attribute of Object.keys(RULES)) application[`android:${attribute}`] = `@xml/${fileName(attribute)}`;
    return manifest;
  });
  return withDangerousMod(named, [
    'android',
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      for (const [attribute, text] of Object.entries(RULES)) writeFileSync(join(folder, `${fileName(attribute)}.xml`), text);
      return project;
    },
  ]);
}
