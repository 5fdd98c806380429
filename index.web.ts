import { launch } from '@/platform/handset.web';
import '@/platform/keyboard.web';
import { startPhone } from '@/platform/phone.web';
import '@/platform/textSize.web';

// A required module runs when it is reached: the app's files must be in memory before any of its modules looks at them.
declare function require(module: './index.ts' | './src/app/backgroundTasks'): void;

void startPhone().then(() => {
  // Locations can be delivered to an app that the system has started without a screen.
  if (launch.withoutScreen) require('./src/app/backgroundTasks');
  else require('./index.ts');
});
