import type { Undo } from './undo';

/** Those who want to hear of one kind of event. */
export function listeners<Event>() {
  const known = new Set<{ hear(event: Event): void }>();
  return {
    add(hear: (event: Event) => void): Undo {
      const listener = { hear };
      known.add(listener);
      return () => void known.delete(listener);
    },
    tell(event: Event): void {
      for (const { hear } of [...known]) hear(event);
    },
  };
}
