import { StringsWithParams } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { phone } from '../../platform/phone';
import { WatchSettings } from '../enumerations';
import { showModalToConfirmPermission } from './permissionDialogs';

const ANDROID_12 = 32;

/** A watch that stays away is looked for every few seconds: who has declined must not be asked each time. */
let hasAsked = false;

/**
 * From Android 13 on the app may only notify whom it has asked: once in each run of the app, until the user
 * has confirmed.
 */
export async function _openNotification(): Promise<void> {
  if (hasAsked || phone.os === 'ios' || phone.version <= ANDROID_12) return;
  try {
    if (await Iot.appManager.isOpenNotification()) return;
    if (hasAsked) return;
    hasAsked = true;
    const content = StringsWithParams('needs_noti_permission', { s: WatchSettings.app_name });
    const result = await showModalToConfirmPermission(['notification'], content);
    if (result === 'accepted') await Iot.appManager.allowNotification();
  } catch (error) {
    console.debug('The phone was not asked for notifications', error);
  }
}
