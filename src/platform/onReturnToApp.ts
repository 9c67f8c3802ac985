import { AppState } from 'react-native';
import type { ScreenModel } from './ScreenModel';
import { systemServices } from './systemServices';

/**
 * Calls back each time the user returns from another app, as long as the screen is there. Android also calls the app
 * "active" when a question of the system has gone.
 */
export function onReturnToApp(screen: ScreenModel<object>, handler: () => void): void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active' && !systemServices.isPermissionPromptOpen()) handler();
  });
  screen.addCleanup(() => subscription.remove());
}
