import { ScreenStack } from '../app/navigation/ScreenStack';
import { createSwitchNavigator } from '../app/navigation/SwitchNavigator';
import { acceptNavigation, resolveRoute } from './appStacks';
import { mainRoutes } from './mainRoutes';
import { accountRoutes, startRoutes } from './routes';

const Switch = createSwitchNavigator();

/** Contains all screens, in three stacks: the start screen, the account screens, and the screens after the login. */
export function AppSwitchNavigator() {
  return (
    <Switch.Navigator resolveRoute={resolveRoute} acceptNavigation={acceptNavigation}>
      <Switch.Screen name="Start">{() => <ScreenStack routes={startRoutes} />}</Switch.Screen>
      <Switch.Screen name="Auth">{() => <ScreenStack routes={accountRoutes} />}</Switch.Screen>
      <Switch.Screen name="App">{() => <ScreenStack routes={mainRoutes} />}</Switch.Screen>
    </Switch.Navigator>
  );
}
