import { useEffect, useState } from 'react';
import { accountDataWritesAllowed, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { valueStore } from '@/core/store';
import type { Undo } from '@/platform/undo';
import { useStore } from '@/ui/hooks';
import { DEFAULT_MAP_PREFERENCES, type MapPreferences, readMapPreferences, storeMapPreferences } from './mapPreferences';

/** These take turns at the bottom of the map. The forecast and the powder are on the mountain while their panel is open. */
export type MapPanel = 'cloud' | 'hazards' | 'powder';

/** The map preferences as one peak's screen holds them, and the open panel, which is never stored. */
type Choices = MapPreferences & { panel: MapPanel | null };

type HeldChoices = Choices & {
  /** No map is drawn before the stored preferences are known, so that the first one is the right one. */
  ready: boolean;
};

const isPreference = (name: string): name is keyof MapPreferences => name in DEFAULT_MAP_PREFERENCES;

export function createMapChoices() {
  const { get, change, subscribe } = valueStore<HeldChoices>({ ...DEFAULT_MAP_PREFERENCES, panel: null, ready: false });
  const chosen = new Set<string>();

  /** For now only. What is read from storage later does not undo it. */
  function show(changes: Partial<Choices>): void {
    for (const name of Object.keys(changes)) chosen.add(name);
    change(changes);
  }

  return {
    get,
    subscribe,
    show,

    /** Takes and keeps what the user chose. */
    choose(changes: Partial<Choices>): void {
      show(changes);
      if (accountDataWritesAllowed()) storeMapPreferences(get(), Object.keys(changes).filter(isPreference));
    },

    /** After the undo, or while the account is being deleted, nothing changes and nothing is written. */
    load(): Undo {
      const token = beginAccountDataOperation();
      let open = true;
      readMapPreferences()
        .catch(() => null)
        .then((stored) => {
          if (!open || !canCommitAccountDataOperation(token)) return;
          const isFree = (name: string) => !chosen.has(name);
          if (stored) {
            change(Object.fromEntries(Object.entries(stored.preferences).filter(([name]) => isFree(name))));
            storeMapPreferences(get(), stored.broken.filter(isFree));
          }
          change({ ready: true });
        });
      return () => {
        open = false;
      };
    },
  };
}

export type MapChoices = HeldChoices & Pick<ReturnType<typeof createMapChoices>, 'choose' | 'show'>;

/** The choices of the calling screen for as long as it lives, and the functions that change them. */
export function useMapChoices(): MapChoices {
  const [choices] = useState(createMapChoices);
  useEffect(() => choices.load(), [choices]);
  return { ...useStore(choices), choose: choices.choose, show: choices.show };
}
