/*
 * Renders `useMapStyle` with a delayed `fetch` and fake timers, and records which style it returns
 * before and after its timeout of five seconds.
 */
import { act, renderHook } from '@testing-library/react';
import { type ReactNode, useContext } from 'react';
import { DynamicsContext } from '../../context/dynamics';
import { useMapStyle } from './useMapStyle';

/**
 * Even a failed response has a `layers` array, so only `ok` makes the hook reject it.
 */
const createDelayedFetch = (ms: number, ok: boolean) =>
  jest.fn(async () => {
    await new Promise((resolve) => setTimeout(resolve, ms));
    return { ok, json: async () => ({ layers: [], name: 'of the provider' }) };
  });

function WithProvider({ children }: { children: ReactNode }) {
  const defaultContext = useContext(DynamicsContext);
  const { theme } = defaultContext.theme;
  return (
    <DynamicsContext.Provider
      value={{ ...defaultContext, theme: { ...defaultContext.theme, theme: { ...theme, mapStyleTheme } } }}
    >
      {children}
    </DynamicsContext.Provider>
  );
}
/**
 * Each case assigns a new theme before rendering. `WithProvider` reads the variable when it
 * renders and passes on the same object each time, so a rerender doesn't restart the request.
 */
let mapStyleTheme = { styleUrl: '', googleMapStyle: [] };

it.each([
  ['in time', 4000, true, ['none', 'of the provider', 'of the provider']],
  ['late', 20_000, true, ['none', 'plain', 'of the provider']],
  ['never', 20_000, false, ['none', 'plain', 'plain']],
])("shows a plain background while the provider's style is late (%s)", async (name, ms, ok, expected) => {
  jest.useFakeTimers();
  // Loaded styles are kept by URL for as long as the module lives, so each case needs its own URL.
  mapStyleTheme = { styleUrl: `http://maps/${name}`, googleMapStyle: [] };
  Object.assign(globalThis, { fetch: createDelayedFetch(ms, ok) });
  const { result } = renderHook(useMapStyle, { wrapper: WithProvider });
  const shownStyles: unknown[] = [];
  // The steps add up: the style is checked after 0, 6 and 26 seconds. A response after 20 seconds
  // thus misses the second check but not the third.
  for (const seconds of [0, 6, 20]) {
    await act(() => jest.advanceTimersByTimeAsync(seconds * 1000));
    // The plain style has no name, which tells it from the provider's.
    shownStyles.push(result.current ? (result.current.name ?? 'plain') : 'none');
  }
  expect(shownStyles).toEqual(expected);
});
