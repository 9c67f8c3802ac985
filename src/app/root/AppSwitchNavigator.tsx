/*
 * Switches between the start, account and main stacks, and hands the navigator `locate` and
 * `admits`, which work on the names of requested routes. The main part's code is loaded
 * separately, and its screen suspends until that has arrived.
 */
import { lazy, Suspense, useEffect } from 'react';
import { ScreenStack } from '../navigation/ScreenStack';
import { createSwitchNavigator } from '../navigation/SwitchNavigator';
import { loadMainPart } from './loadMainPart';
import { admits, locate } from './parts';
import { accountRoutes, startRoutes } from './routes';

const Switch = createSwitchNavigator();

const MainPart = lazy(loadMainPart);

/** Every screen of the app: the splash, the account screens, and the main part after the login. */
export function AppSwitchNavigator() {
  // Starts the import after the first render, even if "App" isn't open yet. `MainPart` later gets
  // the same module, because an import is loaded once.
  useEffect(() => {
    loadMainPart();
  }, []);
  return (
    <Switch.Navigator locate={locate} admits={admits}>
      <Switch.Screen name="Start">{() => <ScreenStack routes={startRoutes} />}</Switch.Screen>
      <Switch.Screen name="Auth">{() => <ScreenStack routes={accountRoutes} />}</Switch.Screen>
      <Switch.Screen name="App">
        {() => (
          <Suspense>
            <MainPart />
          </Suspense>
        )}
      </Switch.Screen>
    </Switch.Navigator>
  );
}
