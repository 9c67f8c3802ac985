/*
 * Builds a navigation object whose methods for opening and closing screens only record their
 * calls, while its params and listeners really work.
 */
import type { HeaderParams, ScreenNavigation } from './types';

/** Creates a navigation object for tests. `emit` simulates that the screen gains or loses the focus. */
export function createTestNavigation<Params extends object>(params = {} as Params) {
  const listeners = new Set<[string, () => void]>();
  const navigation = {
    params: params as Params & HeaderParams,
    navigate: jest.fn<void, [string, object?]>(),
    replace: jest.fn(),
    pop: jest.fn(),
    popToTop: jest.fn(),
    // Changes the `params` object in place, so `navigation.params` and `getParam` see the new
    // values at once.
    setParams: (newParams) => void Object.assign(params, newParams),
    getParam: (name: string, fallback?: unknown) => (params[name as keyof Params] ?? fallback) as never,
    isFocused: (): boolean => true,
    addListener: (event, handler) => {
      // A new array for each call keeps subscriptions distinct: a handler that is added twice runs
      // twice, and `remove` deletes only its own entry.
      const listener: [string, () => void] = [event, handler];
      listeners.add(listener);
      return { remove: () => listeners.delete(listener) };
    },
  } satisfies ScreenNavigation<Params>;
  const emit = (event: 'didFocus' | 'didBlur') => {
    for (const [name, handler] of listeners) if (name === event) handler();
  };
  return Object.assign(navigation, { emit });
}
