import '@/app/backgroundTasks';
import { registerRootComponent } from 'expo';
import { App } from '@/app/App';
import { launchScreen } from '@/platform/launchScreen';

launchScreen.keep();
registerRootComponent(App);
