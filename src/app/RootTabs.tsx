import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { BookmarksScreen } from '@/community/bookmarks/BookmarksScreen';
import { FieldMemosScreen } from '@/community/memos/FieldMemosScreen';
import { PublicActivitiesScreen } from '@/community/sharedTours/PublicActivitiesScreen';
import { ActivitiesScreen } from '@/guides/ActivitiesScreen';
import { ChatScreen } from '@/guides/chat/ChatScreen';
import { ActivityScreen } from '@/guides/events/ActivityScreen';
import { GuidesScreen } from '@/guides/GuidesScreen';
import { GuideSlotScreen } from '@/guides/openings/GuideSlotScreen';
import { GuideWishScreen } from '@/guides/openings/GuideWishScreen';
import { MapScreen } from '@/map/MapScreen';
import { CompanionsScreen } from '@/party/CompanionsScreen';
import { FriendsScreen } from '@/party/friends/FriendsScreen';
import { PowderScreen } from '@/powder/PowderScreen';
import { MyLogbookScreen } from '@/record/logbook/MyLogbookScreen';
import { RecordScreen } from '@/record/RecordScreen';
import { MyScreen } from '@/settings/MyScreen';
import { ProfileScreen } from '@/settings/profile/ProfileScreen';
import { SettingsScreen } from '@/settings/SettingsScreen';
import { SafetyScreen } from '@/settings/safety/SafetyScreen';
import { TripsNavigator } from '@/trips/TripsNavigator';
import type { RouteParams } from '@/ui/appNavigation';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { ScreenFrame } from '@/ui/ScreenFrame';
import * as accountWipe from './accountWipe';
import { MainTabBar } from './TabBar';

const Tab = createBottomTabNavigator<RouteParams>();

/** Each screen is asked for by a function: its modules are evaluated when it is first shown. */
export function RootTabs({ onAccountDeleted }: { onAccountDeleted: () => void }) {
  const account = { wipe: accountWipe, onAccountDeleted };
  return (
    <Tab.Navigator
      initialRouteName="Map"
      tabBar={(props) => <MainTabBar {...props} />}
      screenOptions={{ headerShown: false }}
      // A screen that fails leaves the others usable, the emergency numbers above all.
      screenLayout={({ children }) => (
        <ScreenFrame>
          <ErrorBoundary>{children}</ErrorBoundary>
        </ScreenFrame>
      )}
    >
      <Tab.Screen name="Map" getComponent={() => MapScreen} options={{ tabBarButtonTestID: 'tab-map' }} />
      <Tab.Screen name="Trips" getComponent={() => TripsNavigator} options={{ tabBarButtonTestID: 'tab-trips' }} />
      <Tab.Screen name="Record" getComponent={() => RecordScreen} options={{ tabBarButtonTestID: 'tab-record' }} />
      <Tab.Screen name="Activities" getComponent={() => ActivitiesScreen} options={{ tabBarButtonTestID: 'tab-activities' }} />
      <Tab.Screen name="My" getComponent={() => MyScreen} options={{ tabBarButtonTestID: 'tab-my' }} />

      {/* Screens that others open by name; they have no button in the tab bar. */}
      <Tab.Screen name="MyLogbook" getComponent={() => MyLogbookScreen} />
      <Tab.Screen name="Guides" getComponent={() => GuidesScreen} />
      <Tab.Screen name="GuideSlot" getComponent={() => GuideSlotScreen} />
      <Tab.Screen name="GuideWish" getComponent={() => GuideWishScreen} />
      <Tab.Screen name="Profile">{() => <ProfileScreen {...account} />}</Tab.Screen>
      <Tab.Screen name="Bookmarks" getComponent={() => BookmarksScreen} />
      <Tab.Screen name="FieldMemos" getComponent={() => FieldMemosScreen} />
      <Tab.Screen name="PublicActivities" getComponent={() => PublicActivitiesScreen} />
      <Tab.Screen name="Friends" getComponent={() => FriendsScreen} />
      <Tab.Screen name="Companions" getComponent={() => CompanionsScreen} />
      <Tab.Screen name="Safety" getComponent={() => SafetyScreen} />
      <Tab.Screen name="Settings">{() => <SettingsScreen {...account} />}</Tab.Screen>
      <Tab.Screen name="Chat" getComponent={() => ChatScreen} />
      <Tab.Screen name="Powder" getComponent={() => PowderScreen} />
      <Tab.Screen name="Activity" getComponent={() => ActivityScreen} />
    </Tab.Navigator>
  );
}
