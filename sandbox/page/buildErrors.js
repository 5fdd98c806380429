// Shows over the app what keeps its sources from being built, until they change.
const dialog = document.createElement('dialog');
dialog.style = 'max-width: 100%; white-space: pre-wrap; font: 12px monospace';
document.body.append(dialog);

async function show(message) {
  // biome-ignore lint/suspicious/noControlCharactersInRegex: colours for a terminal
  dialog.textContent = message.replace(/\x1b\[\d+m/g, '');
  if (dialog.open) return;
  dialog.showModal();
  await fetch('/~changed');
  dialog.close();
}

addEventListener(
  'error',
  async ({ target, error }) => {
    if (error?.originalMessage) return show(error.originalMessage);
    if (!target.src?.includes('.bundle?')) return;
    // The app has not even started.
    await show((await (await fetch(target.src)).json()).message);
    // Its builder, too, must have seen the change.
    setTimeout(() => location.reload(), 500);
  },
  true,
);
