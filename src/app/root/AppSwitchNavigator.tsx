import { ScreenStack } from '../navigation/ScreenStack';
import { createSwitchNavigator } from '../navigation/SwitchNavigator';
import { admits, locate, parts } from './parts';

const Switch = createSwitchNavigator();

/** Every screen of the app: the splash, the account screens, and the main part after the login. */
export function AppSwitchNavigator() {
  return (
    <Switch.Navigator locate={locate} admits={admits}>
      {Object.entries(parts).map(([name, routes]) => (
        <Switch.Screen key={name} name={name}>
          {() => <ScreenStack routes={routes} />}
        </Switch.Screen>
      ))}
    </Switch.Navigator>
  );
}
