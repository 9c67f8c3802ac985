/*
 * Stands in for the navigator: parameters stay readable, while navigating does nothing.
 */
import type { HeaderParams, ScreenNavigation } from '../../src/app/navigation/types';

/** Returns a navigation without effect, for measuring a single screen. */
export function createFakeNavigation<Params extends object>(params: Params): ScreenNavigation<Params> {
  return {
    params: params as Params & HeaderParams,
    navigate: () => {},
    replace: () => {},
    pop: () => {},
    popToTop: () => {},
    setParams: () => {},
    // `??` keeps a parameter of 0 or '', but null gives the fallback, like a missing one.
    getParam: (name: string, fallback?: unknown) => (params[name as keyof Params] ?? fallback) as never,
    isFocused: () => true,
    addListener: () => ({ remove: () => {} }),
  };
}
