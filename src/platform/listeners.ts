import type { Undo } from './undo';

/** Those who want to hear of one kind of event, told in the order in which they came. One that fails keeps it from no other. */
export function listeners<Event>() {
  const known = new Set<{ hear(event: Event): void }>();
  return {
    isEmpty: (): boolean => known.size === 0,
    clear: (): void => known.clear(),
    add(hear: (event: Event) => void): Undo {
      const listener = { hear };
      known.add(listener);
      return () => void known.delete(listener);
    },
    tell(event: Event): void {
      for (const { hear } of [...known]) {
        try {
          hear(event);
        } catch (error) {
          console.log(`[listener] failed: ${error}`);
        }
      }
    },
  };
}
