import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, describe, expect, it } from 'vitest';
import { phone } from '@/platform/phone.web';
import { activityNavigation, type RouteParams } from './appNavigation';
import { BackToOpener } from './BackToOpener';
import { ClosableModal } from './ClosableModal';
import { backTarget, selectedMainTab, useBackToOpener } from './navigation';

describe('backTarget', () => {
  it.each([
    ['the opener', 'Today', 'Today'],
    ['the fallback for a screen that opened itself', 'Settings', 'My'],
    ['the fallback for an unknown opener', 'Basement', 'My'],
    ['the fallback without an opener', undefined, 'My'],
  ])('is %s', (_, from, expected) => {
    expect(backTarget(from, 'Settings', 'My')).toBe(expected);
  });
});

describe('selectedMainTab', () => {
  const opened = (name: string, from?: string) => ({ name, params: { from } });
  it.each([
    ['the tab itself', 'Record', [], 'Record'],
    ['the end of a chain of openers', 'Chat', [opened('Chat', 'Activity'), opened('Activity', 'Activities')], 'Activities'],
    ['Trips for its inner screens', 'Guides', [opened('Guides', 'Today')], 'Trips'],
    ['the home of the last screen without an opener', 'Safety', [opened('Safety', 'Chat'), opened('Chat')], 'My'],
    ['Map for a screen without a home', 'Powder', [opened('Powder')], 'Map'],
    ['Map when openers go round in a circle', 'Chat', [opened('Chat', 'Friends'), opened('Friends', 'Chat')], 'Map'],
  ])('is %s', (_, name, routes, expected) => {
    expect(selectedMainTab(name, routes)).toBe(expected);
  });
});

describe('a secondary screen', () => {
  afterEach(cleanup);

  function Friends() {
    useBackToOpener('Friends');
    return <BackToOpener self="Friends" />;
  }
  const Tab = createBottomTabNavigator<RouteParams>();
  const draw = () =>
    render(
      <SafeAreaProvider
        initialMetrics={{ frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}
      >
        <NavigationContainer ref={activityNavigation}>
          <Tab.Navigator>
            {['Map', 'My', 'Profile'].map((name) => (
              <Tab.Screen key={name} name={name}>
                {() => <Text>{name}</Text>}
              </Tab.Screen>
            ))}
            <Tab.Screen name="Friends" component={Friends} />
            <Tab.Screen name="Record">{() => <ClosableModal name="My recordings" onClose={() => {}} />}</Tab.Screen>
          </Tab.Navigator>
        </NavigationContainer>
      </SafeAreaProvider>,
    );
  const open = (name: string, params?: Record<string, unknown>) => act(() => activityNavigation.navigate(name, params));
  const current = () => activityNavigation.getCurrentRoute();

  it('goes back to its opener, which keeps its parameters, by the button and by the phone', () => {
    draw();
    for (const goBack of [() => fireEvent.click(screen.getByTestId('friends-back')), () => act(() => phone.pressBack())]) {
      open('Profile', { from: 'My', section: 'account' });
      open('Friends', { from: 'Profile' });
      goBack();
      expect(current()).toMatchObject({ name: 'Profile', params: { from: 'My', section: 'account' } });
    }
  });

  it('without an opener goes to My by the button and to the map by the phone', () => {
    draw();
    open('Friends');
    fireEvent.click(screen.getByTestId('friends-back'));
    expect(current()?.name).toBe('My');
    open('Friends');
    act(() => phone.pressBack());
    expect(current()?.name).toBe('Map');
  });
  it('is not covered by a sheet of the screen before', () => {
    draw();
    open('Record');
    expect(screen.queryByLabelText('My recordings')).not.toBeNull();
    open('Friends');
    expect(screen.queryByLabelText('My recordings')).toBeNull();
    open('Record');
    expect(screen.queryByLabelText('My recordings')).not.toBeNull();
  });
});
