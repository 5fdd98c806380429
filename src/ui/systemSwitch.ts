import { valueStore } from '@/core/store';
import type { Undo } from '@/platform/undo';

type Sources = {
  /** Asks the system once. */
  read(): Promise<boolean>;
  /** Delivers every change; the returned function ends that. */
  listen(onChange: (on: boolean) => void): Undo;
};

/**
 * A switch among the system's settings, listened to only while somebody asks. Until the system has answered it is as `assumed`:
 * on, for one that asks for plainer drawing.
 */
export function createSystemSwitch({ read, listen }: Sources, assumed = true) {
  const { get, set, subscribe } = valueStore(assumed);
  let readers = 0;
  let stopListening: Undo = () => {};

  function start(): Undo {
    let isOver = false;
    let changeSeen = false;
    const stop = listen((on) => {
      if (isOver) return;
      changeSeen = true;
      set(on);
    });
    read().then(
      (on) => {
        if (!isOver && !changeSeen) set(on);
      },
      () => {},
    );
    return () => {
      isOver = true;
      stop();
      set(assumed);
    };
  }

  return {
    get,
    subscribe(listener: () => void): Undo {
      const undo = subscribe(listener);
      readers += 1;
      if (readers === 1) stopListening = start();
      return () => {
        undo();
        readers -= 1;
        if (readers === 0) stopListening();
      };
    },
  };
}
