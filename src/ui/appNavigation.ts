import {
  type CompositeNavigationProp,
  createNavigationContainerRef,
  type NavigationProp,
  type NavigatorScreenParams,
  type RouteProp,
} from '@react-navigation/native';
import type { GuideSlot } from '@/core/guideSlot';
import type { MapRouteContext } from './routeContext';

/** A screen's parameters, and what every way there may add. */
type Params<Own = unknown> =
  | (Own & {
      /** The screen that Back leads to. */
      from?: RouteName;
      /** The time of the tap, in epoch ms: the same parameters count again with every tap. */
      contextId?: number;
    })
  | undefined;

/** The screens of the app, and what each can be told on the way there. */
export type RouteParams = {
  // With a button in the tab bar
  Map: Params<Partial<MapRouteContext> & { fieldMemo?: { id: string; areaId: string; lat: number; lon: number } }>;
  Trips: NavigatorScreenParams<TripsRouteParams> | undefined;
  /** `partyShownAt` is the time of a tap that asks for the whole party on the map. */
  Record: Params<Partial<MapRouteContext> & { partyShownAt?: number }>;
  Activities: Params<{ section?: 'events' | 'guides' | 'bookings' }>;
  My: Params;

  // Opened by other screens
  MyLogbook: Params;
  /** For the selected peak unless `terrainId` names another. */
  Guides: Params<{ terrainId?: string; routeId?: string; date?: string }>;
  Profile: Params;
  Bookmarks: Params;
  /** Shows one memo alone, or begins a new one: of this peak and in this place if they are given. */
  FieldMemos: Params<{ memoId?: string; create?: boolean; areaId?: string; lat?: number; lon?: number }>;
  /** Shows one tour alone, or begins with the user's own. */
  PublicActivities: Params<{ activityId?: string; mine?: boolean }>;
  Friends: Params;
  /** The invitation of a link. Each link has a number of its own, so that the same one counts again. */
  Companions: Params<{ initialCode?: string; requestId?: number }>;
  Safety: Params;
  Settings: Params<{ section?: 'account' | 'offline' }>;
  /** Begins a conversation with the guide, if one is named. */
  Chat: Params<{ guideId?: string; bookingId?: string; eventId?: string; ctx?: ChatContext }>;
  Powder: Params;

  // Opened by other screens, with a new page for every tap: without its number the page before would stay
  GuideSlot: Params<{ slot: GuideSlot; contextId: number }>;
  GuideWish: Params<{ date: string; area: string; contextId: number }>;
  /** An event, or a request that this phone keeps. */
  Activity: Params<({ mode: 'detail'; eventId: string } | { mode: 'status'; signupId: string }) & { contextId: number }>;
};

/** The screens inside the Trips tab. */
export type TripsRouteParams = {
  /** `routeName` is the route to scroll to, on the peak `areaId`. */
  Routes: Params<{ areaId?: string; routeName?: string }>;
  Today: Params<Partial<MapRouteContext>>;
};

/** For a screen of the Trips tab that leads to its neighbour and to other tabs. */
export type TripsNavigation<Name extends keyof TripsRouteParams> = CompositeNavigationProp<
  NavigationProp<TripsRouteParams, Name>,
  NavigationProp<RouteParams>
>;

/** What the user asks a guide about. */
type ChatContext = { source: string; area: string; terrain: string; route: string };

export type RouteName = keyof RouteParams | keyof TripsRouteParams;

/** The route of a component that several screens show. */
export type AnyRoute = RouteProp<Record<RouteName, Params>>;

// What `useNavigation` knows about.
declare global {
  namespace ReactNavigation {
    interface RootParamList extends RouteParams {}
  }
}

/** The app's one navigation container, for code outside any screen: links navigate through it once it is ready. */
export const activityNavigation = createNavigationContainerRef();
