import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { TripsRouteParams } from '@/ui/appNavigation';
import { ScreenFrame } from '@/ui/ScreenFrame';
import { TodayScreen } from './plan/TodayScreen';
import { RoutesScreen } from './routes/RoutesScreen';

const Tab = createBottomTabNavigator<TripsRouteParams>();

/** The Trips tab: a peak's routes, and the plan of a day. `TripsSegments` leads from one to the other. */
export function TripsNavigator() {
  return (
    <Tab.Navigator
      initialRouteName="Routes"
      backBehavior="history"
      tabBar={() => null}
      screenOptions={{ headerShown: false, animation: 'none' }}
      screenLayout={({ children }) => <ScreenFrame>{children}</ScreenFrame>}
    >
      <Tab.Screen name="Routes" getComponent={() => RoutesScreen} />
      <Tab.Screen name="Today" getComponent={() => TodayScreen} />
    </Tab.Navigator>
  );
}
