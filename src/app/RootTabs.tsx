import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { MapScreen } from '@/map/MapScreen';
import { MyLogbookScreen } from '@/record/logbook/MyLogbookScreen';
import { RecordScreen } from '@/record/RecordScreen';
import type { RouteParams } from '@/ui/appNavigation';
import { NotYetScreen } from './NotYetScreen';
import { MainTabBar } from './TabBar';

const Tab = createBottomTabNavigator<RouteParams>();

/** Screens that others open by name; they have no button in the tab bar. */
const HIDDEN_ROUTES = [
  'Guides',
  'GuideSlot',
  'GuideWish',
  'Profile',
  'Bookmarks',
  'FieldMemos',
  'PublicActivities',
  'Friends',
  'Companions',
  'Safety',
  'Settings',
  'Chat',
  'Powder',
  'Activity',
];

/** Each screen is asked for by a function: its modules are evaluated when it is first shown. */
export function RootTabs() {
  return (
    <Tab.Navigator initialRouteName="Map" tabBar={(props) => <MainTabBar {...props} />} screenOptions={{ headerShown: false }}>
      <Tab.Screen name="Map" getComponent={() => MapScreen} options={{ tabBarButtonTestID: 'tab-map' }} />
      <Tab.Screen name="Trips" component={NotYetScreen} options={{ tabBarButtonTestID: 'tab-trips' }} />
      <Tab.Screen name="Record" getComponent={() => RecordScreen} options={{ tabBarButtonTestID: 'tab-record' }} />
      <Tab.Screen name="Activities" component={NotYetScreen} options={{ tabBarButtonTestID: 'tab-activities' }} />
      <Tab.Screen name="My" component={NotYetScreen} options={{ tabBarButtonTestID: 'tab-my' }} />
      <Tab.Screen name="MyLogbook" getComponent={() => MyLogbookScreen} />
      {HIDDEN_ROUTES.map((name) => (
        <Tab.Screen key={name} name={name} component={NotYetScreen} />
      ))}
    </Tab.Navigator>
  );
}
