import { StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { WatchSettings } from '../enumerations';
import { showModalToConfirmPermission } from './permissionDialogs';

const ANDROID_12 = 32;

/** The app retries a connection every few seconds. If the user has declined, don't ask again each time. */
let hasShownPrompt = false;

/**
 * Requests the permission to show notifications, which Android requires since version 13. Asks once per start of the
 * app, until the user has accepted.
 */
export async function _openNotification(): Promise<void> {
  if (hasShownPrompt || phone.os === 'ios' || phone.osVersion <= ANDROID_12) return;
  try {
    if (await Iot.appManager.isOpenNotification()) return;
    if (hasShownPrompt) return;
    hasShownPrompt = true;
    const content = StringsWithParams('needs_noti_permission', { s: WatchSettings.app_name });
    const result = await showModalToConfirmPermission(['notification'], content);
    if (result === 'accepted') await Iot.appManager.allowNotification();
  } catch (error) {
    console.debug('Requesting the notification permission failed', error);
  }
}
