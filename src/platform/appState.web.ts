import type { AppState } from './contract';
import { app, events } from './handset.web';

export const appState: AppState = { inForeground: () => app.inForeground, onChange: events.foreground.add };
