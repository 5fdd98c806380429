import type { Undo } from './undo';

const asked: { listener(): boolean }[] = [];

addEventListener('keydown', (event) => {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
  if ([...asked].reverse().some(({ listener }) => listener())) event.preventDefault();
});

/** The newest listener is asked first; the one that answers true has consumed the press. The Escape key is the back button. */
export function onBack(listener: () => boolean): Undo {
  const entry = { listener };
  asked.push(entry);
  return () => {
    const at = asked.indexOf(entry);
    if (at >= 0) asked.splice(at, 1);
  };
}
