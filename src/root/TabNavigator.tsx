/*
 * Combines the tab bar with one screen stack per tab, all built from the same list, so that
 * positions in the bar match the navigator's index. While mounted, it also lets pending screens
 * open above the tabs.
 */
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused, useNavigation } from '@react-navigation/native';
import { type ReactNode, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { openPendingScreensAboveTabs } from '../app/navigation/openWhenIdle';
import { ScreenStack } from '../app/navigation/ScreenStack';
import { InteractiveView } from '../app/widgets/InteractiveView';
import { TabBar } from './TabBar';
import { tabs } from './tabRoutes';

/**
 * Created outside the component: a new navigator on each render would remount all tabs.
 */
const Tabs = createBottomTabNavigator();

/** The first screen after the login: four tabs, each with its own stack. */
export function TabNavigator() {
  const navigation = useNavigation();
  // The effect returns the function's result as its cleanup, which runs on unmount.
  useEffect(() => openPendingScreensAboveTabs(navigation), [navigation]);
  return (
    <Tabs.Navigator
      backBehavior="none"
      screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: 'transparent' } }}
      tabBar={(props) => <TabBar {...props} tabs={tabs} />}
    >
      {tabs.map(({ name, routes }) => (
        <Tabs.Screen key={name} name={name}>
          {() => (
            <TabContent>
              <ScreenStack routes={routes} />
            </TabContent>
          )}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  );
}

/** Makes the content of hidden tabs unreachable, because the navigation library keeps it behind the selected tab. */
function TabContent({ children }: { children: ReactNode }) {
  // The focus hook has to run inside a tab's screen to tell whether that tab is selected, which is
  // why this is a separate component.
  return (
    <InteractiveView isInteractive={useIsFocused()} style={styles.content}>
      {children}
    </InteractiveView>
  );
}

const styles = StyleSheet.create({ content: { flex: 1 } });

TabNavigator.navigationOptions = () => ({ header: false, isNavigator: true });
