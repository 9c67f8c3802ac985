import { NavigateGuard } from '../navigation/navigateGuard';
import type { ScreenRoute } from '../navigation/ScreenStack';
import { accountRoutes, mainRoutes, startRoutes } from './routes';

/** The parts of the app, of which one is shown at a time. */
export const parts = { Start: startRoutes, Auth: accountRoutes, App: mainRoutes } satisfies Record<
  string,
  readonly ScreenRoute[]
>;

type PartName = keyof typeof parts;

const partNames = Object.keys(parts) as PartName[];

function partOf(routeName: string): PartName | undefined {
  return (
    partNames.find((part) => part === routeName) ??
    partNames.find((part) => parts[part].some((route) => route.name === routeName))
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
