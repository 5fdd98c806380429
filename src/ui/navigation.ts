import { type NavigationProp, type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { useCallback } from 'react';
import type { RouteParams } from './appNavigation';
import { useBackButton } from './backButton';

/** The visible tabs, in order. */
export const MAIN_TABS = ['Map', 'Trips', 'Record', 'Activities', 'My'] as const;
export type MainTab = (typeof MAIN_TABS)[number];

/** Screens inside the Trips tab's own navigator. */
const TRIPS_SCREENS: readonly string[] = ['Routes', 'Today'];

/** The routes that a screen may go back to. */
export const BACK_TARGETS: readonly string[] = [
  'Map',
  'Trips',
  'Routes',
  'Record',
  'Today',
  'Activities',
  'Safety',
  'Settings',
  'Chat',
  'Guides',
  'GuideSlot',
  'GuideWish',
  'Powder',
  'Activity',
  'My',
  'Profile',
  'Bookmarks',
  'FieldMemos',
  'PublicActivities',
  'MyLogbook',
  'Companions',
  'Friends',
];

/** Where a screen goes back to: its opener, as its `from` parameter names it, or the fallback. */
export const backTarget = (from: unknown, self: string, fallback = 'Map'): string =>
  typeof from === 'string' && from !== self && BACK_TARGETS.includes(from) ? from : fallback;

/** The arguments of the navigator's `navigate`. The target keeps the parameters that it had. */
export type BackNavigationTarget = [name: string, params: Record<string, unknown> | undefined, options: { merge: true }];

export const backNavigation = (name: string): BackNavigationTarget =>
  TRIPS_SCREENS.includes(name)
    ? ['Trips', { screen: name, params: undefined, merge: true }, { merge: true }]
    : [name, undefined, { merge: true }];

/** The tab that a hidden route lights when it does not say who opened it; Map for all others. */
const HOME_TAB: Readonly<Record<string, MainTab>> = {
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
};

type OpenRoute = { readonly name: string; readonly params?: object };

const openerOf = (route: OpenRoute | undefined): unknown => (route?.params as { from?: unknown } | undefined)?.from;

/** The tab to light while a route shows: the first visible tab on the way from opener to opener. */
export function selectedMainTab(name: string, openRoutes: readonly OpenRoute[]): MainTab {
  const passed = new Set<string>();
  for (let current = name; !passed.has(current); ) {
    passed.add(current);
    const tab = MAIN_TABS.find((candidate) => candidate === current);
    if (tab) return tab;
    if (TRIPS_SCREENS.includes(current)) return 'Trips';
    const opener = openerOf(openRoutes.find((route) => route.name === current));
    if (typeof opener !== 'string') return HOME_TAB[current] ?? 'Map';
    current = opener;
  }
  return 'Map';
}

/** Goes from the current screen back to its opener, or to the fallback. */
export function useGoBack(self: string, fallback?: string): () => void {
  const navigation = useNavigation<NavigationProp<RouteParams>>();
  const from = openerOf(useRoute<RouteProp<RouteParams>>());
  return useCallback(() => navigation.navigate(...backNavigation(backTarget(from, self, fallback))), [navigation, from, self, fallback]);
}

/** Leads from a screen to the place in the settings where one signs in. */
export function useOpenAccount(from: string): () => void {
  const navigation = useNavigation<NavigationProp<RouteParams>>();
  return () => navigation.navigate('Settings', { section: 'account', from, contextId: Date.now() });
}

/** Lets the phone's back button lead from a secondary screen to its opener; without one, to the map. */
export function useBackToOpener(self: string, enabled = true): void {
  useBackButton(useGoBack(self), useIsFocused() && enabled);
}
