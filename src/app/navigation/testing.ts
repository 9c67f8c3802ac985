import type { ScreenNavigation } from './types';

/** A navigation in a test. `tell` plays the navigator: the screen comes into view, or goes out of it. */
export function testNavigation(params: Record<string, unknown> = {}) {
  const listeners = new Set<[string, () => void]>();
  const navigation = {
    params,
    navigate: jest.fn<void, [string, object?]>(),
    replace: jest.fn(),
    pop: jest.fn(),
    goBack: jest.fn(),
    popToTop: jest.fn(),
    setParams: (changes) => void Object.assign(params, changes),
    getParam: <Value>(name: string, fallback?: Value) => (params[name] ?? fallback) as Value,
    isFocused: () => true,
    addListener: (event, handler) => {
      const listener: [string, () => void] = [event, handler];
      listeners.add(listener);
      return { remove: () => listeners.delete(listener) };
    },
  } satisfies ScreenNavigation;
  const tell = (event: 'didFocus' | 'didBlur') => {
    for (const [name, handler] of listeners) if (name === event) handler();
  };
  return Object.assign(navigation, { tell });
}
