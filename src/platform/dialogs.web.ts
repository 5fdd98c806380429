import type { Dialogs } from './contract';

export type { DialogButton, Question } from './contract';

export const dialogs = {} as Dialogs;
