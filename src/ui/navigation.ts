import { useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback } from 'react';
import type { AnyRoute, RouteName } from './appNavigation';
import { useBackButton } from './backButton';

/** The visible tabs, in order. */
export const MAIN_TABS = ['Map', 'Trips', 'Record', 'Activities', 'My'] as const;
export type MainTab = (typeof MAIN_TABS)[number];

/** The tab that a screen without a button of its own lights when it does not say who opened it; Map for all others. */
const HOME_TAB: { readonly [name: string]: MainTab } = {
  Routes: 'Trips',
  Today: 'Trips',
  Activity: 'Activities',
  Guides: 'Activities',
  GuideSlot: 'Activities',
  GuideWish: 'Activities',
  Profile: 'My',
  Bookmarks: 'My',
  FieldMemos: 'My',
  PublicActivities: 'My',
  MyLogbook: 'My',
  Companions: 'My',
  Friends: 'My',
  Chat: 'My',
  Settings: 'My',
} satisfies { [Name in RouteName]?: MainTab };

type OpenRoute = { readonly name: string; readonly params?: { readonly from?: unknown } };

/** The tab to light while a route shows: the first visible tab on the way from opener to opener. */
export function selectedMainTab(name: string, openRoutes: readonly OpenRoute[]): MainTab {
  const passed = new Set<string>();
  for (let current = name; !passed.has(current); ) {
    passed.add(current);
    const tab = MAIN_TABS.find((candidate) => candidate === current);
    if (tab) return tab;
    const opener = openRoutes.find((route) => route.name === current)?.params?.from;
    if (typeof opener !== 'string') return HOME_TAB[current] ?? 'Map';
    current = opener;
  }
  return 'Map';
}

/** Goes from a screen back to its opener, or to the fallback. Either keeps the parameters that it had. */
export function useGoBack(fallback: RouteName = 'Map'): () => void {
  const navigation = useNavigation();
  const { name, params } = useRoute<AnyRoute>();
  const target = params?.from && params.from !== name ? params.from : fallback;
  return useCallback(() => {
    if (target === 'Routes' || target === 'Today') {
      navigation.navigate('Trips', { screen: target, params: undefined, merge: true }, { merge: true });
    } else {
      navigation.navigate(target, undefined, { merge: true });
    }
  }, [navigation, target]);
}

/** Leads from a screen to the place in the settings where one signs in. */
export function useOpenAccount(): () => void {
  const navigation = useNavigation();
  const { name: from } = useRoute<AnyRoute>();
  return () => navigation.navigate('Settings', { section: 'account', from, contextId: Date.now() });
}

/** Lets the phone's back button lead from a secondary screen to its opener; without one, to the map. */
export function useBackToOpener(enabled = true): void {
  useBackButton(useGoBack(), useIsFocused() && enabled);
}
