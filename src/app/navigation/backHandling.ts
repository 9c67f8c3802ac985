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

/**
 * Makes the back key and the swipe gesture call the screen's `back` param, if it has one, as the header's back button
 * does.
 */
export function handleBackGestures(rawNavigation: RawNavigation, navigation: ScreenNavigation): () => void {
  return rawNavigation.addListener('beforeRemove', (event) => {
    const { back } = navigation.params;
    if (!back || !isFromUser(event.data.action)) return;
    event.preventDefault();
    queueMicrotask(back);
  });
}

/** Creates an action that closes a screen without asking the user for confirmation. */
export const popWithoutConfirming = (source: string, target: string) => ({
  ...StackActions.pop(),
  source,
  target,
  isDecided: true,
});

/** Whether the user wants to leave the screen. Actions from `popWithoutConfirming` don't count. */
const isFromUser = (action: NavigationAction) =>
  ['GO_BACK', 'POP'].includes(action.type) && !('isDecided' in action);
