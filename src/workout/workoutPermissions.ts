import { phone } from '../platform/phone';
import { type PermissionStatuses, type PhonePermission, systemServices } from '../platform/systemServices';

const ANDROID_10 = 29;
const ANDROID_13 = 33;

const LOCATION_PERMISSIONS: readonly PhonePermission[] = ['ACCESS_FINE_LOCATION', 'ACCESS_COARSE_LOCATION'];
const STORAGE_PERMISSIONS: readonly PhonePermission[] = ['WRITE_EXTERNAL_STORAGE', 'READ_EXTERNAL_STORAGE'];

const requestPermissions = (names: readonly PhonePermission[]): Promise<PermissionStatuses> =>
  systemServices.requestPermissions(names).catch(() => ({}));

/**
 * Asks for the permissions one after the other, because phones grant background location only to apps that already have
 * access to the location.
 */
async function requestPermissionsInOrder(
  firstPermissions: readonly PhonePermission[],
  nextPermission: PhonePermission,
): Promise<PermissionStatuses> {
  return { ...(await requestPermissions(firstPermissions)), ...(await requestPermissions([nextPermission])) };
}

/** Asks for all permissions that a workout uses. Returns whether the app may use the location at all. */
export async function requestLocationPermission(): Promise<boolean> {
  const statuses = await requestWorkoutPermissions();
  const names: readonly PhonePermission[] =
    phone.os === 'ios' ? ['LOCATION_WHEN_IN_USE', 'LOCATION_ALWAYS'] : LOCATION_PERMISSIONS;
  return names.some((name) => statuses[name] === 'granted');
}

/**
 * Asks for all permissions that a workout uses. Returns whether a workout can be recorded with the phone in a pocket.
 */
export async function requestRecordingPermissions(): Promise<boolean> {
  const statuses = await requestWorkoutPermissions();
  return getRequiredPermissions().every((name) => statuses[name] === 'granted');
}

function requestWorkoutPermissions(): Promise<PermissionStatuses> {
  if (phone.os === 'ios') return requestPermissionsInOrder(['LOCATION_WHEN_IN_USE'], 'LOCATION_ALWAYS');
  return requestPermissionsInOrder(
    ['ACTIVITY_RECOGNITION', ...LOCATION_PERMISSIONS, ...STORAGE_PERMISSIONS],
    'ACCESS_BACKGROUND_LOCATION',
  );
}

/** Returns the permissions that the phone's system requires. */
function getRequiredPermissions(): readonly PhonePermission[] {
  if (phone.os === 'ios') return ['LOCATION_ALWAYS'];
  if (phone.osVersion < ANDROID_10) return [...LOCATION_PERMISSIONS, ...STORAGE_PERMISSIONS];
  const basePermissions: readonly PhonePermission[] = [
    ...LOCATION_PERMISSIONS,
    'ACTIVITY_RECOGNITION',
    'ACCESS_BACKGROUND_LOCATION',
  ];
  return phone.osVersion >= ANDROID_13 ? basePermissions : [...basePermissions, ...STORAGE_PERMISSIONS];
}
