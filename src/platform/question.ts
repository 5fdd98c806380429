import type { Question } from './contract';

/** Nobody has read a dialog sooner. An answer before that is the second half of a double press on what opened it. */
export const READ_MS = 400;

/** What a dismissal answers: the cancel button, or the only one. Null when the question must be answered. */
export function dismissalOf<Id extends string>({ title, buttons }: Question<Id>): Id | null {
  if (buttons.length < 1 || buttons.length > 3) throw new Error(`a dialog shows one to three buttons, "${title}" has ${buttons.length}`);
  const dismissing = buttons.length === 1 ? buttons[0] : buttons.find(({ style }) => style === 'cancel');
  return dismissing?.id ?? null;
}
