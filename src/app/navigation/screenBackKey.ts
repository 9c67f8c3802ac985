import { onBackKey } from '../../platform/backKey';
import type { EventSubscription } from '../../platform/events';
import { Router } from '../../platform/native/Router';
import type { ScreenNavigation } from './types';

/** Handles the back key while the screen is focused, but not while other screens are open above it. */
export function onScreenBackKey(
  navigation: Pick<ScreenNavigation, 'isFocused'>,
  handler: () => boolean | undefined,
): EventSubscription {
  return onBackKey(() => navigation.isFocused() && handler());
}

/** Makes the back key move the app to the background. For screens that have no other screen below them. */
export function minimizeAppOnBackKey(navigation: Pick<ScreenNavigation, 'isFocused'>): EventSubscription {
  return onScreenBackKey(navigation, () => {
    Router.launchHome();
    return true;
  });
}
