import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { NavigationContainer } from '@react-navigation/native';
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { afterEach, describe, expect, it } from 'vitest';
import { phone } from '@/platform/phone.web';
import { activityNavigation, type RouteName, type RouteParams } from './appNavigation';
import { BackToOpener } from './BackToOpener';
import { ClosableModal } from './ClosableModal';
import { selectedMainTab, useBackToOpener } from './navigation';
import { useOnArrival } from './useOnArrival';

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

it('answers every tap that leads to a screen, and every return there, once', () => {
  const answered: (number | undefined)[] = [];
  const { rerender } = renderHook(({ tap, isHere }) => useOnArrival(tap, () => answered.push(tap), isHere), {
    initialProps: { tap: 1, isHere: true },
  });
  for (const [tap, isHere] of [
    [1, true],
    [2, true],
    [2, false],
    [2, true],
    [2, false],
    [3, false],
    [3, true],
  ] as const) {
    rerender({ tap, isHere });
  }
  expect(answered).toEqual([1, 2, 2, 3]);
});

describe('a secondary screen', () => {
  afterEach(cleanup);

  function Friends() {
    useBackToOpener();
    return <BackToOpener />;
  }
  const Tab = createBottomTabNavigator<RouteParams>();
  const draw = () =>
    render(
      <SafeAreaProvider
        initialMetrics={{ frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, left: 0, right: 0, bottom: 0 } }}
      >
        <NavigationContainer ref={activityNavigation}>
          <Tab.Navigator>
            {(['Map', 'My', 'Settings'] as const).map((name) => (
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
  const open = (name: 'Friends' | 'Record', from?: RouteName) => act(() => activityNavigation.navigate(name, { from }));
  const current = () => activityNavigation.getCurrentRoute();

  it('goes back to its opener, which keeps its parameters, by the button and by the phone', () => {
    draw();
    for (const goBack of [() => fireEvent.click(screen.getByTestId('friends-back')), () => act(() => phone.pressBack())]) {
      act(() => activityNavigation.navigate('Settings', { from: 'My', section: 'account' }));
      open('Friends', 'Settings');
      goBack();
      expect(current()).toMatchObject({ name: 'Settings', params: { from: 'My', section: 'account' } });
    }
  });

  it.each([undefined, 'Friends'] as const)('opened by %s goes to My by the button and to the map by the phone', (from) => {
    draw();
    open('Friends', from);
    fireEvent.click(screen.getByTestId('friends-back'));
    expect(current()?.name).toBe('My');
    open('Friends', from);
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
