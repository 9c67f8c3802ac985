import { NavigateGuard } from '../app/navigation/navigateGuard';
import type { RouteName } from '../app/navigation/types';
import { accountRoutes, startRoutes } from './routes';

/** The parts of the app, of which one is shown at a time, and the routes that lead there from another. */
const entrances: Record<'Start' | 'Auth' | 'App', readonly RouteName[]> = {
  Start: startRoutes.map(({ name }) => name),
  Auth: accountRoutes.map(({ name }) => name),
  // Whatever else the main part has is open only to those who are in it.
  App: ['Home'],
};

type PartName = keyof typeof entrances;

const partNames = Object.keys(entrances) as PartName[];

function partOf(routeName: string): PartName | undefined {
  return (
    partNames.find((part) => part === routeName) ??
    partNames.find((part) => entrances[part].some((name) => name === routeName))
  );
}

/** Where a request leads that the shown part cannot serve. */
export function locate(routeName: string, params?: object) {
  const part = partOf(routeName);
  if (!part || part === routeName) return part && { part };
  // The home screen itself reads the params of a request for "Home": it stands in the first tab's stack.
  const inTabs = routeName === 'Home' && { screen: 'Home', params: { screen: 'home', params } };
  return { part, params: { screen: routeName, params: inTabs || params } };
}

const guard = new NavigateGuard();

/**
 * The guard watches over the main part and its entrance. A request for "Auth" always passes: it ends a
 * session, which must not stay on show.
 */
export function admits(part: string, routeName: string): boolean {
  const target = partOf(routeName);
  const isWatched = part === 'App' || target === undefined || (target === 'App' && routeName !== 'App');
  return routeName === 'Auth' || !isWatched || guard.accepts();
}
