import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { ScreenStack } from '../app/navigation/ScreenStack';
import { TabBar } from './TabBar';
import { tabs } from './tabRoutes';

const Tabs = createBottomTabNavigator();

/** The main part's first screen: four tabs, each a stack of its own. */
export function TabNavigator() {
  return (
    <Tabs.Navigator
      backBehavior="none"
      screenOptions={{ headerShown: false, sceneStyle: { backgroundColor: 'transparent' } }}
      tabBar={(props) => <TabBar {...props} tabs={tabs} />}
    >
      {tabs.map(({ name, routes }) => (
        <Tabs.Screen key={name} name={name}>
          {() => <ScreenStack routes={routes} />}
        </Tabs.Screen>
      ))}
    </Tabs.Navigator>
  );
}

TabNavigator.navigationOptions = () => ({ header: false });
