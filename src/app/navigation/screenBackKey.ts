import { onBackKey } from '../../platform/backKey';
import type { EventSubscription } from '../../platform/events';
import { Router } from '../../platform/native/Router';
import type { ScreenNavigation } from './types';

/** Hears the back key for a screen while that is in front. It stays open beneath the pages that it opens. */
export function onScreenBackKey(
  navigation: Pick<ScreenNavigation, 'isFocused'>,
  handler: () => boolean | undefined,
): EventSubscription {
  return onBackKey(() => navigation.isFocused() && handler());
}

/** For a screen with nothing behind it: the app goes on in the background. */
export function minimizeAppOnBackKey(navigation: Pick<ScreenNavigation, 'isFocused'>): EventSubscription {
  return onScreenBackKey(navigation, () => {
    Router.launchHome();
    return true;
  });
}
