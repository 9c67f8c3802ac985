import {
  type NavigationAction,
  type NavigationProp,
  type ParamListBase,
  StackActions,
} from '@react-navigation/native';
import type { ScreenNavigation } from './types';

export type RawNavigation = Pick<
  NavigationProp<ParamListBase>,
  'dispatch' | 'getState' | 'isFocused' | 'addListener'
>;

/** The back key and the swipe do what the header's back button does: they call the screen's `back`, if it has one. */
export function handleBackGestures(rawNavigation: RawNavigation, navigation: ScreenNavigation): () => void {
  return rawNavigation.addListener('beforeRemove', (event) => {
    const { back } = navigation.params;
    if (!back || !isFromUser(event.data.action)) return;
    event.preventDefault();
    queueMicrotask(back);
  });
}

/** Closes a screen that has decided it, and has to be asked no more. */
export const popWithoutConfirming = (source: string, target: string) => ({
  ...StackActions.pop(),
  source,
  target,
  isDecided: true,
});

const isFromUser = (action: NavigationAction) =>
  ['GO_BACK', 'POP'].includes(action.type) && !('isDecided' in action);
