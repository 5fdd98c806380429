import type { AppState } from './contract';

export const appState = {} as AppState;
