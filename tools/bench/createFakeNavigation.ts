import type { HeaderParams, ScreenNavigation } from '../../src/app/navigation/types';

/** For a screen that is measured by itself: nothing leads out of it. */
export function createFakeNavigation<Params extends object>(params: Params): ScreenNavigation<Params> {
  return {
    params: params as Params & HeaderParams,
    navigate: () => {},
    replace: () => {},
    pop: () => {},
    popToTop: () => {},
    setParams: () => {},
    getParam: (name: string, fallback?: unknown) => (params[name as keyof Params] ?? fallback) as never,
    isFocused: () => true,
    addListener: () => ({ remove: () => {} }),
  };
}
