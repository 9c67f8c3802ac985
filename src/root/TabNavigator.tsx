import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { useIsFocused, useNavigation } from '@react-navigation/native';
import { type ReactNode, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { openUnaskedAbove } from '../app/navigation/openWhenIdle';
import { ScreenStack } from '../app/navigation/ScreenStack';
import { Reachable } from '../app/widgets/Reachable';
import { TabBar } from './TabBar';
import { tabs } from './tabRoutes';

const Tabs = createBottomTabNavigator();

/** The main part's first screen: four tabs, each a stack of its own. */
export function TabNavigator() {
  const navigation = useNavigation();
  useEffect(() => openUnaskedAbove(navigation), [navigation]);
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

/** The toolkit keeps the other tabs where they are, behind the one that shows. */
function TabContent({ children }: { children: ReactNode }) {
  return (
    <Reachable isReachable={useIsFocused()} style={styles.content}>
      {children}
    </Reachable>
  );
}

const styles = StyleSheet.create({ content: { flex: 1 } });

TabNavigator.navigationOptions = () => ({ header: false, holdsScreens: true });
