import type { ScreenNavigation } from '../app/navigation/types';

/** Params that a page gets from its card on the home tab. */
export interface CardParams<Params> {
  /** Set while the card itself doesn't know yet what its page is to show: this brings it. */
  paramsPromise?: Promise<Partial<Params>>;
}

/** Goes on as soon as the card has told its page all: as a rule at once. */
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
