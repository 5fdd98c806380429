import type { Dialogs, Question } from './contract';
import { failable } from './faults';
import { dismissalOf, READ_MS } from './question';

const STYLE = `
dialog.phone-dialog { width: min(20rem, calc(100vw - 2rem)); box-sizing: border-box; padding: 1.25rem; border: 1px solid #2c3a4d; border-radius: 1rem;
  background: #16202e; color: #eef3f8; font: 1rem/1.45 system-ui, sans-serif; overflow-wrap: anywhere; }
dialog.phone-dialog::backdrop { background: rgb(4 8 14 / 0.7); }
dialog.phone-dialog h2 { margin: 0 0 0.5rem; font-size: 1.125rem; }
dialog.phone-dialog p { margin: 0; color: #c3cfdb; white-space: pre-line; }
dialog.phone-dialog div { display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 0.5rem; margin-top: 1.25rem; }
dialog.phone-dialog button { min-height: 3rem; padding: 0 1rem; border: 0; border-radius: 0.75rem; background: #24344a; color: #9cc8f2; font: inherit; font-weight: 600; }
dialog.phone-dialog button.cancel { background: none; color: #c3cfdb; }
dialog.phone-dialog button.destructive { background: #4a2226; color: #ffb3ac; }
dialog.phone-dialog button:focus-visible { outline: 2px solid #9cc8f2; outline-offset: 2px; }`;

export const dialogs: Dialogs = failable('dialogs', {
  ask,
  tell: async (title, message) => void (await ask({ title, message, buttons: [{ id: 'ok', label: 'OK' }] })),
});

let drawn = 0;

/** How to dismiss each open dialog, the front one last. It hears the back key before anything of the app does. */
const open: (() => void)[] = [];
addEventListener(
  'keydown',
  (event) => {
    const dismiss = open.at(-1);
    if (event.key !== 'Escape' || event.isComposing || !dismiss) return;
    event.preventDefault();
    event.stopImmediatePropagation();
    dismiss();
  },
  { capture: true },
);

function element<Name extends keyof HTMLElementTagNameMap>(name: Name, properties: Partial<HTMLElementTagNameMap[Name]>) {
  return Object.assign(document.createElement(name), properties);
}

async function ask<Id extends string>(question: Question<Id>): Promise<Id> {
  const dismissal = dismissalOf(question);
  if (!document.getElementById('phone-dialog-style'))
    document.head.append(element('style', { id: 'phone-dialog-style', textContent: STYLE }));

  const dialog = element('dialog', { className: 'phone-dialog' });
  const id = `phone-dialog-${++drawn}`;
  dialog.append(element('h2', { id: `${id}-title`, textContent: question.title }));
  dialog.setAttribute('aria-labelledby', `${id}-title`);
  if (question.message) {
    dialog.append(element('p', { id: `${id}-message`, textContent: question.message }));
    dialog.setAttribute('aria-describedby', `${id}-message`);
  }
  const row = element('div', {});
  dialog.append(row);
  document.body.append(dialog);

  return new Promise((resolve) => {
    const dismiss = () => dismissal !== null && answer(dismissal);
    const answer = (button: Id) => {
      open.splice(open.indexOf(dismiss), 1);
      dialog.close();
      dialog.remove();
      resolve(button);
    };
    for (const { id, label, style = '' } of question.buttons) {
      row.append(
        element('button', {
          type: 'button',
          textContent: label,
          className: style,
          disabled: true,
          onclick: () => answer(id),
        }),
      );
    }
    open.push(dismiss);
    dialog.showModal();
    setTimeout(() => {
      for (const button of row.querySelectorAll('button')) button.disabled = false;
    }, READ_MS);
  });
}
