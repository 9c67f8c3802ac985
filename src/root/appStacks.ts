import { NavigationGuard } from '../app/navigation/NavigationGuard';
import type { RouteName } from '../app/navigation/types';
import { accountRoutes, startRoutes } from './routes';

/** The stacks of the app, with the routes that open them from another stack. Only one stack is shown at a time. */
const entryRoutes: Record<'Start' | 'Auth' | 'App', readonly RouteName[]> = {
  Start: startRoutes.map(({ name }) => name),
  Auth: accountRoutes.map(({ name }) => name),
  // All other routes of this stack can only be opened from within it.
  App: ['Home'],
};

type StackName = keyof typeof entryRoutes;

const stackNames = Object.keys(entryRoutes) as StackName[];

function findStackName(routeName: string): StackName | undefined {
  return (
    stackNames.find((stackName) => stackName === routeName) ??
    stackNames.find((stackName) => entryRoutes[stackName].some((name) => name === routeName))
  );
}

/**
 * Returns the stack and the params for a route that the current stack doesn't contain. Returns undefined if no stack
 * contains it.
 */
export function resolveRoute(routeName: string, params?: object) {
  const stackName = findStackName(routeName);
  if (!stackName) return undefined;
  if (stackName === routeName) return { stackName };
  // The params of "Home" are meant for the home screen, which is in the stack of the first tab.
  const screenParams = routeName === 'Home' ? { screen: 'Home', params: { screen: 'home', params } } : params;
  return { stackName, params: { screen: routeName, params: screenParams } };
}

const navigationGuard = new NavigationGuard();

/**
 * Returns whether to accept a navigation request. The double-tap guard checks all requests in the "App" stack, and
 * those that open it. "Auth" is always accepted: it ends a session, whose screens must not stay visible.
 */
export function acceptNavigation(currentStackName: string, routeName: string): boolean {
  if (routeName === 'Auth') return true;
  const targetStackName = findStackName(routeName);
  const opensAppScreen = targetStackName === undefined || (targetStackName === 'App' && routeName !== 'App');
  const needsGuardCheck = currentStackName === 'App' || opensAppScreen;
  return !needsGuardCheck || navigationGuard.acceptNavigation();
}
