import { loadNotificationSettings, requestSmsPermissions } from '../device/notificationSettings';
import { phone } from '../platform/phone';
import { systemServices } from '../platform/systemServices';
import { waitForForeground } from '../platform/waitForForeground';
import type { HomeScreenBase } from './HomeScreenBase';

const LOCATION_RETRY_DELAY_MS = 5000;

/** iOS: requests access to the location until the user grants it, because the weather depends on it. */
export async function _onRequestIosLocationPermissions(
  homeScreen: HomeScreenBase,
  onGranted: () => void,
): Promise<void> {
  const statuses = await systemServices
    .requestPermissions(['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'])
    .catch(() => ({}));
  if (homeScreen.isUnmounted) return;
  if (Object.values(statuses).includes('granted')) onGranted();
  else
    homeScreen.runInForegroundAfter(
      LOCATION_RETRY_DELAY_MS,
      () => void _onRequestIosLocationPermissions(homeScreen, onGranted),
    );
}

/**
 * Android: requests access to text messages if notifications are on, because the watch can only show messages that the
 * app may read.
 */
export async function _storeMsgGoogle(): Promise<void> {
  if (phone.os !== 'android') return;
  const notificationSettings = await loadNotificationSettings().catch(() => undefined);
  if (!notificationSettings?.totalToggle) return;
  await waitForForeground();
  requestSmsPermissions();
}
