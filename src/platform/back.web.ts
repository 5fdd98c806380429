import type { Undo } from './undo';

const asked: { listener(): boolean }[] = [];

addEventListener('keydown', (event) => {
  if (event.key !== 'Escape' || event.isComposing || event.defaultPrevented) return;
  if ([...asked].reverse().some(({ listener }) => listener())) event.preventDefault();
});

// A modal of react-native-web closes when the key is let go, and the press may already have closed the one above it.
addEventListener('keyup', (event) => event.key === 'Escape' && event.stopImmediatePropagation(), { capture: true });

/** The newest listener is asked first; the one that answers true has consumed the press. The Escape key is the back button. */
export function onBack(listener: () => boolean): Undo {
  const entry = { listener };
  asked.push(entry);
  return () => {
    const at = asked.indexOf(entry);
    if (at >= 0) asked.splice(at, 1);
  };
}
