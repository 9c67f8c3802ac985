import { createNavigatorFactory, useNavigationBuilder } from '@react-navigation/native';
import { type ReactNode, useMemo } from 'react';
import { type Part, PartContext } from './Part';
import { SwitchRouter, type SwitchRouterOptions } from './switchRouter';

interface SwitchNavigatorProps extends SwitchRouterOptions {
  children: ReactNode;
  /** Whether a request made in a part may go on. */
  admits: (part: string, routeName: string) => boolean;
}

function SwitchNavigator({ children, admits, locate }: SwitchNavigatorProps) {
  const { state, navigation, descriptors, NavigationContent } = useNavigationBuilder(SwitchRouter, {
    children,
    locate,
  });
  const { key, name } = state.routes[0] as (typeof state.routes)[number];
  const part = useMemo<Part>(
    () => ({
      isShown: () => navigation.getState().routes[0]?.key === key,
      admits: (routeName) => admits(name, routeName),
    }),
    [navigation, key, name, admits],
  );
  return (
    <NavigationContent>
      <PartContext value={part} key={key}>
        {descriptors[key]?.render()}
      </PartContext>
    </NavigationContent>
  );
}

export const createSwitchNavigator = createNavigatorFactory(SwitchNavigator);
