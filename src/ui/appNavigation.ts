import { createNavigationContainerRef } from '@react-navigation/native';

/** Route parameters as the tab navigator holds them: every screen reads its own and says there what they mean. */
export type RouteParams = Record<string, Record<string, unknown> | undefined>;

/** The app's one navigation container, for code outside any screen: links navigate through it once it is ready. */
export const activityNavigation = createNavigationContainerRef<RouteParams>();
