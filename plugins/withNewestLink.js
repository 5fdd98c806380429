import configPlugins from 'expo/config-plugins.js';
import { replaceOnce } from './replaceOnce.js';

const { withMainActivity } = configPlugins;

const FORGET_OPENED_LINK = `    // A link opens once: not again from the list of recent apps, nor when the system rebuilds the activity.
    if (savedInstanceState != null || (intent.flags and Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0) {
      intent = Intent(intent).setData(null)
    }
`;

const KEEP_NEWEST_LINK = `
  /** A link may arrive before the script listens. It then asks for the activity's intent, which would still be the first one. */
  override fun onNewIntent(intent: Intent) {
    setIntent(intent)
    super.onNewIntent(intent)
  }
`;

export function addNewestLink(mainActivity) {
  const imported = replaceOnce(mainActivity, /^import android\.os\.Build$/m, (match) => `import android.content.Intent\n${match}`);
  const forgetting = replaceOnce(imported, /^ *super\.onCreate\(null\)$/m, (match) => FORGET_OPENED_LINK + match);
  return replaceOnce(forgetting, /^ *super\.onCreate\(null\)\n {2}}\n/m, (match) => match + KEEP_NEWEST_LINK);
}

/** Hands the app the link that the user has opened last, and each only once. */
export default function withNewestLink(config) {
  return withMainActivity(config, (activity) => {
    activity.modResults.contents = addNewestLink(activity.modResults.contents);
    return activity;
  });
}
