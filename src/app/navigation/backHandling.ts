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
    if (!back || !isRequestedByUser(event.data.action)) return;
    event.preventDefault();
    queueMicrotask(back);
  });
}

/** Creates an action that closes a screen without asking the user for confirmation. */
export const createPopAction = (source: string, target: string) => ({
  ...StackActions.pop(),
  source,
  target,
  skipsConfirmation: true,
});

/** Whether the user wants to leave the screen. Actions from `createPopAction` don't count. */
const isRequestedByUser = (action: NavigationAction) =>
  ['GO_BACK', 'POP'].includes(action.type) && !('skipsConfirmation' in action);
