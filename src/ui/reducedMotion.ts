import { valueStore } from '@/core/store';
import { motion } from '@/platform/motion';
import type { Undo } from '@/platform/undo';
import { useStore } from './hooks';

type Sources = {
  /** Asks the system once. */
  read(): Promise<boolean>;
  /** Delivers every change; the returned function ends that. */
  listen(onChange: (reduced: boolean) => void): Undo;
};

/** Whether motion is to be reduced. Assumed until the system has answered, and listened to only while somebody asks. */
export function createReducedMotionStore({ read, listen }: Sources) {
  const { get, set, subscribe } = valueStore(true);
  let readers = 0;
  let stopListening: Undo = () => {};

  function start(): Undo {
    let isOver = false;
    let changeSeen = false;
    const stop = listen((reduced) => {
      if (isOver) return;
      changeSeen = true;
      set(reduced);
    });
    read().then(
      (reduced) => {
        if (!isOver && !changeSeen) set(reduced);
      },
      () => {},
    );
    return () => {
      isOver = true;
      stop();
      set(true);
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

const store = createReducedMotionStore({ read: () => motion.isReduced(), listen: (onChange) => motion.onChange(onChange) });

export const useReducedMotion = (): boolean => useStore(store);
