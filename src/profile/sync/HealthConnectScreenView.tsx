/*
 * Shows the Apple Health page and runs the permission request behind its button. A press asks the
 * native layer for access, and the outcome then closes the screen, is saved in the data cache and
 * appears as a toast.
 */
import type { ScreenComponentProps, ScreenNavigation, ScreenOptions } from '../../app/navigation/types';
import { toastShort } from '../../app/widgets/toast';
import { Strings } from '../../i18n/lookup';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { SyncScreenLayout } from './SyncScreenLayout';

/**
 * Adds the route name to the shared interface by declaration merging, which affects types only and
 * leaves nothing at run time.
 */
declare module '../../app/navigation/types' {
  interface Routes {
    healthConnect: object;
  }
}

/** Shares health data with Apple Health. The iPhone itself asks which data the app may share. */
export function HealthConnectScreenView({ navigation, screenProps }: ScreenComponentProps) {
  const { strings } = screenProps.language;
  return (
    <SyncScreenLayout
      image={screenProps.theme.theme.imageTheme.mineAppleHealthIcon}
      title={strings('sync_apple_health')}
      text={strings('sync_your_health_apple_detail')}
      buttonText={strings('go_to_health_app')}
      onPress={() => void _setPermissions(navigation)}
    />
  );
}

HealthConnectScreenView.navigationOptions = ({ screenProps }: ScreenComponentProps): ScreenOptions => ({
  title: screenProps.language.strings('sync_apple_health').toUpperCase(),
});

/** Requests access to Apple Health, then closes the screen. */
async function _setPermissions(navigation: ScreenNavigation): Promise<void> {
  // Only success or failure of the promise counts: whatever value it resolves with gives true, and
  // a rejection gives false instead of stopping the steps below.
  const isAllowed = await Iot.appManager.initAppleHealth().then(
    () => true,
    () => false,
  );
  navigation.pop();
  DataCache.getInstance().saveHealth(isAllowed);
  // Uses the plain lookup function, since hooks such as useDynamicsContext can't be called outside
  // rendering.
  toastShort(Strings(isAllowed ? 'auth_success' : 'auth_fail'));
  ConsoleLog._onConsoleLog('HealthConnectScreen', `access to Apple Health was granted: ${isAllowed}`);
}
