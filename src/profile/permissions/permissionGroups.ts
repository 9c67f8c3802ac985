import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { type PermissionStatuses, type PhonePermission, systemServices } from '../../platform/systemServices';

export interface PermissionGroup {
  name: TranslationKey;
  /** Explains what the app needs the permission for. */
  describe: TranslationKey;
  /** Empty for access to notifications, which has its own page in the phone's settings. */
  permissions: readonly PhonePermission[];
}

/** The first API level that has each of these permissions. Older Android versions grant the access without them. */
const FIRST_API_LEVELS: Partial<Record<PhonePermission, number>> = {
  ACCESS_BACKGROUND_LOCATION: 29,
  ACTIVITY_RECOGNITION: 29,
  BLUETOOTH_CONNECT: 31,
  BLUETOOTH_SCAN: 31,
};

const locationPermissions = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'] as const;

export const NOTIFICATION_GROUP_NAME = 'notice_remind';

/** All permissions that the app may request on Android. */
export const permissionGroups: readonly PermissionGroup[] = [
  { name: 'short_msg', describe: 'allow_SMS_permission', permissions: ['READ_SMS', 'RECEIVE_SMS'] },
  { name: 'contact', describe: 'allow_contacts_permission', permissions: ['READ_CONTACTS'] },
  { name: 'callLogs', describe: 'allow_call_logs_permission', permissions: ['READ_CALL_LOG'] },
  { name: 'camera', describe: 'allow_camera_permission', permissions: ['CAMERA'] },
  {
    name: 'location',
    describe: 'allow_location_permission',
    permissions: [...locationPermissions, 'ACCESS_BACKGROUND_LOCATION'],
  },
  {
    name: 'nearbyDevices',
    describe: 'allow_nearby_location_permission',
    permissions: [...locationPermissions, 'BLUETOOTH_CONNECT', 'BLUETOOTH_SCAN'],
  },
  {
    name: 'physicalActivity',
    describe: 'allow_activity_permission',
    permissions: ['ACTIVITY_RECOGNITION'],
  },
  { name: NOTIFICATION_GROUP_NAME, describe: 'allow_noti_permission', permissions: [] },
];

/** Whether the phone's Android version has the permission. */
const isAvailable = (permission: PhonePermission) => phone.osVersion >= (FIRST_API_LEVELS[permission] ?? 0);

export const areAllGranted = (permissions: readonly PhonePermission[], statuses: PermissionStatuses) =>
  permissions.filter(isAvailable).every((permission) => statuses[permission] === 'granted');

/**
 * Requests the permissions of a group. The background location comes last, because newer phones reject it until the app
 * has access to the location.
 */
export async function requestPermissionGroup(
  permissions: readonly PhonePermission[],
): Promise<PermissionStatuses> {
  const availablePermissions = permissions.filter(isAvailable);
  const backgroundPermissions = availablePermissions.filter(
    (permission) => permission === 'ACCESS_BACKGROUND_LOCATION',
  );
  const otherPermissions = availablePermissions.filter(
    (permission) => permission !== 'ACCESS_BACKGROUND_LOCATION',
  );
  const statuses = await systemServices.requestPermissions(otherPermissions);
  if (backgroundPermissions.length === 0 || !areAllGranted(otherPermissions, statuses)) return statuses;
  return { ...statuses, ...(await systemServices.requestPermissions(backgroundPermissions)) };
}
