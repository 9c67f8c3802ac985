import type { ScreenNavigation } from '../app/navigation/types';

/** Params that a screen gets from its card on the home tab. */
export interface CardParams<Params> {
  /** Resolves to the missing params. Only set while the card itself is still loading them. */
  paramsPromise?: Promise<Partial<Params>>;
}

/** Calls the function once the card has passed all params to its screen. Usually this is at once. */
export function runWhenParamsReady<Params extends CardParams<Params>>(
  screen: { readonly isUnmounted: boolean },
  navigation: ScreenNavigation<Params>,
  callback: () => void,
): void {
  const { paramsPromise } = navigation.params;
  if (!paramsPromise) {
    callback();
    return;
  }
  void paramsPromise.then((params) => {
    if (screen.isUnmounted) return;
    navigation.setParams({ ...params, paramsPromise: undefined } as Partial<Params>);
    callback();
  });
}
