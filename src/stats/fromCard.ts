import type { ScreenNavigation } from '../app/navigation/types';

/** Params that a page gets from its card on the home tab. */
export interface FromCard<Params> {
  /** Set while the card itself doesn't know yet what its page is to show: this brings it. */
  whenKnown?: Promise<Partial<Params>>;
}

/** Goes on as soon as the card has told its page all: as a rule at once. */
export function onceKnown<Params extends FromCard<Params>>(
  screen: { readonly isClosed: boolean },
  navigation: ScreenNavigation<Params>,
  goOn: () => void,
): void {
  const { whenKnown } = navigation.params;
  if (!whenKnown) {
    goOn();
    return;
  }
  void whenKnown.then((params) => {
    if (screen.isClosed) return;
    navigation.setParams({ ...params, whenKnown: undefined } as Partial<Params>);
    goOn();
  });
}
