import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { showToast } from '../../platform/showToast';
import { type PhonePermission, systemServices } from '../../platform/systemServices';
import { WatchSettings } from '../enumerations';
import { getPermission, showModalToConfirmPermission, showPermissionToConfirm } from './permissionDialogs';

interface PermissionRequest {
  /** Why the app wants it. */
  reasons: readonly TranslationKey[];
  android: readonly PhonePermission[];
  /** None where the native layer asks by itself. */
  ios: readonly PhonePermission[];
  /** What the user can still do after a refusal. */
  tips: readonly TranslationKey[];
}

const permissionRequests = {
  sms: {
    reasons: ['needs_SMS_permission'],
    android: ['READ_SMS', 'RECEIVE_SMS'],
    ios: [],
    tips: ['allow_SMS_permission'],
  },
  callLogs: {
    reasons: ['needs_call_logs_permission', 'needs_contacts_permission', 'needs_phone_permission'],
    android: ['READ_CALL_LOG', 'READ_CONTACTS', 'READ_PHONE_STATE'],
    ios: [],
    tips: ['allow_call_logs_permission', 'allow_contacts_permission', 'allow_phone_permission'],
  },
  contacts: {
    reasons: ['needs_contacts_permission'],
    android: ['READ_CONTACTS'],
    ios: ['READ_CONTACTS'],
    tips: ['allow_contacts_permission'],
  },
} satisfies Record<string, PermissionRequest>;

export type PermissionName = keyof typeof permissionRequests;

/**
 * Explains what a setting of the watch needs of the phone, and then has the system ask for it. Whether the user
 * agrees; who has refused before is led to the system settings.
 */
export async function explainAndRequestPermission(name: PermissionName): Promise<boolean> {
  const { reasons, tips, [phone.os]: permissions } = permissionRequests[name];
  const explanation = reasons.map((reason) => StringsWithParams(reason, { s: WatchSettings.app_name }));
  const result = await showModalToConfirmPermission([name], explanation.join('\n')).catch(() => 'declined');
  if (result === 'declined') return false;
  if (await requestPermissions(permissions)) return true;
  if (phone.os === 'ios') showToast(Strings('permission_error_tip'));
  else if (await getPermission([name])) void showPermissionToConfirm(tips.map(Strings).join('\n'));
  return false;
}

/** For a page that has explained it itself: has only the system ask. */
export const requestPermission = (name: PermissionName): Promise<boolean> =>
  requestPermissions(permissionRequests[name][phone.os]);

async function requestPermissions(permissions: readonly PhonePermission[]): Promise<boolean> {
  if (permissions.length === 0) return true;
  const statuses = await systemServices.requestPermissions(permissions).catch(() => undefined);
  return statuses !== undefined && permissions.every((permission) => statuses[permission] === 'granted');
}
