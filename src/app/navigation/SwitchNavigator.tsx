/*
 * Renders only the first route of the router's state, and gives the screens inside it an
 * `AppStack` through context. They use it to ask whether their stack is still shown and whether
 * they may navigate.
 */
import { createNavigatorFactory, useNavigationBuilder } from '@react-navigation/native';
import { type ReactNode, useMemo } from 'react';
import { type AppStack, AppStackContext } from './AppStack';
import { SwitchRouter, type SwitchRouterOptions } from './switchRouter';

interface SwitchNavigatorProps extends SwitchRouterOptions {
  children: ReactNode;
  /** Returns whether a screen of the stack may navigate to the route. Called only right before it does. */
  acceptNavigation: (stackName: string, routeName: string) => boolean;
}

function SwitchNavigator({ children, acceptNavigation, resolveRoute }: SwitchNavigatorProps) {
  const { state, navigation, descriptors, NavigationContent } = useNavigationBuilder(SwitchRouter, {
    children,
    resolveRoute,
  });
  // The state must hold at least one route, or this destructuring throws.
  const { key, name } = state.routes[0] as (typeof state.routes)[number];
  const appStack = useMemo<AppStack>(
    () => ({
      // Reads the state at the time of the call, so a screen of a replaced stack gets false even
      // if it kept this object.
      isActive: () => navigation.getState().routes[0]?.key === key,
      acceptNavigation: (routeName) => acceptNavigation(name, routeName),
    }),
    [navigation, key, name, acceptNavigation],
  );
  // The key makes React mount a new subtree when another route takes over.
  return (
    <NavigationContent>
      <AppStackContext value={appStack} key={key}>
        {descriptors[key]?.render()}
      </AppStackContext>
    </NavigationContent>
  );
}

export const createSwitchNavigator = createNavigatorFactory(SwitchNavigator);
