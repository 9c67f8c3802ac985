import { AppState } from 'react-native';
import type { ScreenModel } from './ScreenModel';
import { systemServices } from './systemServices';

/**
 * Calls the handler each time the user returns from another app, until the screen is closed. Android also reports the
 * app as "active" when a permission prompt closes. The handler isn't called then.
 */
export function onReturnToApp(screen: ScreenModel<object>, handler: () => void): void {
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active' && !systemServices.isPermissionPromptOpen()) handler();
  });
  screen.addCleanup(() => subscription.remove());
}
