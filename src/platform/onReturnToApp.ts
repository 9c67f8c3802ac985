import { AppState } from 'react-native';
import type { ScreenModel } from './ScreenModel';

/** Calls back each time the user returns from another app, as long as the screen is there. */
export function onReturnToApp(screen: ScreenModel<object>, act: () => void): void {
  const appStates = AppState.addEventListener('change', (state) => {
    if (state === 'active') act();
  });
  screen.untilClosed(() => appStates.remove());
}
