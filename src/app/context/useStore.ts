import { useCallback, useSyncExternalStore } from 'react';
import { AppState } from 'react-native';
import type { StoreApi } from 'zustand/vanilla';

type Subscribe = (onChange: () => void) => () => void;

/**
 * Returns the current value, and renders the component again when `subscribe` reports a change. Changes in the
 * background are rendered when the user returns, because Android would keep each rendered change in memory until then.
 * `subscribe` must be the same function each time.
 */
export function useExternalValue<Value>(subscribe: Subscribe, getValue: () => Value): Value {
  const subscribeInForeground = useCallback<Subscribe>(
    (onChange) => {
      // iPhones report "inactive" while the app is visible behind a system dialog.
      const updateInForeground = () => {
        if (AppState.currentState !== 'background') onChange();
      };
      const unsubscribe = subscribe(updateInForeground);
      const appStateSubscription = AppState.addEventListener('change', updateInForeground);
      return () => {
        unsubscribe();
        appStateSubscription.remove();
      };
    },
    [subscribe],
  );
  return useSyncExternalStore(subscribeInForeground, getValue);
}

/** Returns the state of a store, or the part that `select` returns. Use this instead of zustand's own hook. */
export function useStore<State>(store: StoreApi<State>): State;
export function useStore<State, Value>(store: StoreApi<State>, select: (state: State) => Value): Value;
export function useStore<State>(
  store: StoreApi<State>,
  select: (state: State) => unknown = (state) => state,
) {
  return useExternalValue(store.subscribe, () => select(store.getState()));
}
