import { useSyncExternalStore } from 'react';
import { motion } from '@/platform/motion';

type Sources = {
  /** Asks the system once. */
  read(): Promise<boolean>;
  /** Delivers every change; the returned function ends that. */
  listen(onChange: (reduced: boolean) => void): () => void;
};

/** Whether motion is to be reduced. Assumed until the system has answered, and listened to only while somebody asks. */
export function createReducedMotionStore({ read, listen }: Sources) {
  const listeners = new Set<() => void>();
  let reduced = true;
  let stopListening = () => {};
  // Answers of a round of listening that is over are dropped.
  let round = 0;

  function publish(next: boolean) {
    if (next === reduced) return;
    reduced = next;
    for (const listener of [...listeners]) listener();
  }

  function start() {
    const thisRound = ++round;
    let changeSeen = false;
    stopListening = listen((next) => {
      if (thisRound !== round) return;
      changeSeen = true;
      publish(next);
    });
    read().then(
      (answer) => {
        if (thisRound === round && !changeSeen) publish(answer);
      },
      () => {},
    );
  }

  function stop() {
    round++;
    stopListening();
    reduced = true;
  }

  return {
    get: () => reduced,
    subscribe(listener: () => void): () => void {
      listeners.add(listener);
      if (listeners.size === 1) start();
      return () => {
        if (listeners.delete(listener) && listeners.size === 0) stop();
      };
    },
  };
}

const store = createReducedMotionStore({ read: () => motion.isReduced(), listen: (onChange) => motion.onChange(onChange) });

export const useReducedMotion = (): boolean => useSyncExternalStore(store.subscribe, store.get, () => true);
