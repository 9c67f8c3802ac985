import { loadMsgToggle, requestSmsPermissions } from '../device/msgToggle';
import { phone } from '../platform/phone';
import { systemServices } from '../platform/systemServices';
import type { HomeCore } from './HomeCore';

const LOCATION_RETRY = 5000;

/** iOS: asks until the user lets the app know where the phone is, which the weather needs. */
export async function _onRequestIosLocationPermissions(home: HomeCore, onGranted: () => void): Promise<void> {
  const answers = await systemServices
    .requestPermissions(['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'])
    .catch(() => ({}));
  if (home.isUnmounted) return;
  if (Object.values(answers).includes('granted')) onGranted();
  else home.runAfter(LOCATION_RETRY, () => void _onRequestIosLocationPermissions(home, onGranted));
}

/** Android: text messages can only be shown on the watch if the app may read them. */
export async function _storeMsgGoogle(): Promise<void> {
  if (phone.kind !== 'android') return;
  const choice = await loadMsgToggle().catch(() => undefined);
  if (choice?.totalToggle) requestSmsPermissions();
}
