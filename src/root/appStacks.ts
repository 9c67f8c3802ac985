import { NavigateGuard } from '../app/navigation/navigateGuard';
import type { RouteName } from '../app/navigation/types';
import { accountRoutes, startRoutes } from './routes';

/** The parts of the app, of which one is shown at a time, and the routes that lead there from another. */
const entryRoutes: Record<'Start' | 'Auth' | 'App', readonly RouteName[]> = {
  Start: startRoutes.map(({ name }) => name),
  Auth: accountRoutes.map(({ name }) => name),
  // Whatever else the main part has is open only to those who are in it.
  App: ['Home'],
};

type StackName = keyof typeof entryRoutes;

const stackNames = Object.keys(entryRoutes) as StackName[];

function findStack(routeName: string): StackName | undefined {
  return (
    stackNames.find((stackName) => stackName === routeName) ??
    stackNames.find((stackName) => entryRoutes[stackName].some((name) => name === routeName))
  );
}

/** Where a request leads that the shown part cannot serve. */
export function resolveRoute(routeName: string, params?: object) {
  const stackName = findStack(routeName);
  if (!stackName || stackName === routeName) return stackName && { stackName };
  // The home screen itself reads the params of a request for "Home": it stands in the first tab's stack.
  const homeParams = routeName === 'Home' && { screen: 'Home', params: { screen: 'home', params } };
  return { stackName, params: { screen: routeName, params: homeParams || params } };
}

const guard = new NavigateGuard();

/**
 * The guard watches over the main part and its entrance. A request for "Auth" always passes: it ends a
 * session, which must not stay on show.
 */
export function isNavigationAllowed(currentStack: string, routeName: string): boolean {
  const targetStack = findStack(routeName);
  const isGuarded =
    currentStack === 'App' || targetStack === undefined || (targetStack === 'App' && routeName !== 'App');
  return routeName === 'Auth' || !isGuarded || guard.allowNavigation();
}
