import { ScreenStack } from '../app/navigation/ScreenStack';
import { createSwitchNavigator } from '../app/navigation/SwitchNavigator';
import { acceptNavigation, resolveRoute } from './appStacks';
import { mainRoutes } from './mainRoutes';
import { accountRoutes, startRoutes } from './routes';

const Stacks = createSwitchNavigator();

/** Contains all screens, in three stacks: the start screen, the account screens, and the screens after the login. */
export function AppSwitchNavigator() {
  return (
    <Stacks.Navigator resolveRoute={resolveRoute} acceptNavigation={acceptNavigation}>
      <Stacks.Screen name="Start">{() => <ScreenStack routes={startRoutes} />}</Stacks.Screen>
      <Stacks.Screen name="Auth">{() => <ScreenStack routes={accountRoutes} />}</Stacks.Screen>
      <Stacks.Screen name="App">{() => <ScreenStack routes={mainRoutes} />}</Stacks.Screen>
    </Stacks.Navigator>
  );
}
