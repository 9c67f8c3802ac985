import { Strings, StringsWithParams } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { showToast } from '../../platform/showToast';
import { type PhonePermission, systemServices } from '../../platform/systemServices';
import { WatchSettings } from '../enumerations';
import { getPermission, showModalToConfirmPermission, showPermissionToConfirm } from './permissionDialogs';

interface PermissionRequest {
  /** Translation keys that explain why the app needs the permissions. */
  reasonKeys: readonly TranslationKey[];
  android: readonly PhonePermission[];
  /** Empty if the native modules request the permissions themselves. */
  ios: readonly PhonePermission[];
  /** Translation keys of the tips that are shown after a rejection. */
  tipKeys: readonly TranslationKey[];
}

const permissionRequests = {
  sms: {
    reasonKeys: ['needs_SMS_permission'],
    android: ['READ_SMS', 'RECEIVE_SMS'],
    ios: [],
    tipKeys: ['allow_SMS_permission'],
  },
  callLogs: {
    reasonKeys: ['needs_call_logs_permission', 'needs_contacts_permission', 'needs_phone_permission'],
    android: ['READ_CALL_LOG', 'READ_CONTACTS', 'READ_PHONE_STATE'],
    ios: [],
    tipKeys: ['allow_call_logs_permission', 'allow_contacts_permission', 'allow_phone_permission'],
  },
  contacts: {
    reasonKeys: ['needs_contacts_permission'],
    android: ['READ_CONTACTS'],
    ios: ['READ_CONTACTS'],
    tipKeys: ['allow_contacts_permission'],
  },
} satisfies Record<string, PermissionRequest>;

export type PermissionName = keyof typeof permissionRequests;

/**
 * Explains why a setting of the watch needs permissions, then requests them. Returns whether the user has granted them.
 * If they were rejected before, shows a tip about the system settings.
 */
export async function explainAndRequestPermission(name: PermissionName): Promise<boolean> {
  const { reasonKeys, tipKeys, [phone.os]: permissions } = permissionRequests[name];
  const explanation = reasonKeys.map((reasonKey) =>
    StringsWithParams(reasonKey, { s: WatchSettings.app_name }),
  );
  const result = await showModalToConfirmPermission([name], explanation.join('\n')).catch(() => 'declined');
  if (result === 'declined') return false;
  if (await requestPermissions(permissions)) return true;
  if (phone.os === 'ios') showToast(Strings('permission_error_tip'));
  else if (await getPermission([name])) void showPermissionToConfirm(tipKeys.map(Strings).join('\n'));
  return false;
}

/** Requests the permissions without an explanation, for screens that have their own. */
export const requestPermission = (name: PermissionName): Promise<boolean> =>
  requestPermissions(permissionRequests[name][phone.os]);

async function requestPermissions(permissions: readonly PhonePermission[]): Promise<boolean> {
  const statuses = await systemServices.requestPermissions(permissions).catch(() => undefined);
  return statuses !== undefined && permissions.every((permission) => statuses[permission] === 'granted');
}
