/*
 * Translates the app's permission names into calls of Expo's modules, and Expo's results into the
 * app's statuses. Checking and requesting take the same path and differ only in the function that
 * is looked up in the table. Nothing is remembered between calls, so each status comes from a new
 * answer.
 */
import { Camera } from 'expo-camera';
import * as ImagePicker from 'expo-image-picker';
import * as Location from 'expo-location';
import type { PermissionStatus, PermissionStatuses, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

interface PermissionResult {
  granted: boolean;
  canAskAgain: boolean;
}

type PermissionFunction = () => Promise<PermissionResult>;

// iOS shows these prompts itself when the native modules first use Bluetooth or the contacts.
const alwaysGranted: PermissionFunction = async () => ({ granted: true, canAskAgain: true });

/**
 * A permission without an entry is valid, but gets the status "unavailable", for example one that
 * only exists on Android.
 */
const PERMISSION_FUNCTIONS: Partial<
  Record<PhonePermission, { check: PermissionFunction; request: PermissionFunction }>
> = {
  BLUETOOTH: { check: alwaysGranted, request: alwaysGranted },
  READ_CONTACTS: { check: alwaysGranted, request: alwaysGranted },
  LOCATION_WHEN_IN_USE: {
    check: Location.getForegroundPermissionsAsync,
    request: Location.requestForegroundPermissionsAsync,
  },
  LOCATION_ALWAYS: {
    check: Location.getBackgroundPermissionsAsync,
    request: Location.requestBackgroundPermissionsAsync,
  },
  CAMERA: { check: Camera.getCameraPermissionsAsync, request: Camera.requestCameraPermissionsAsync },
  PHOTO_LIBRARY: {
    check: ImagePicker.getMediaLibraryPermissionsAsync,
    request: ImagePicker.requestMediaLibraryPermissionsAsync,
  },
};

/**
 * `granted` is tested first, so `canAskAgain` only matters after a refusal. For example, a
 * permission that was never requested has `granted: false, canAskAgain: true` and becomes
 * "denied". With `canAskAgain: false` it becomes "blocked".
 */
async function checkOrRequestPermission(
  permissionFunction: PermissionFunction | undefined,
): Promise<PermissionStatus> {
  if (!permissionFunction) return 'unavailable';
  const result = await permissionFunction();
  if (result.granted) return 'granted';
  return result.canAskAgain ? 'denied' : 'blocked';
}

/** Checks or requests permissions one after the other, because iOS ignores all but the first of several requests. */
async function checkOrRequestPermissions(
  names: readonly PhonePermission[],
  action: 'check' | 'request',
): Promise<PermissionStatuses> {
  const statuses: PermissionStatuses = {};
  // Each await must finish before the next prompt is requested. If one function fails, the whole
  // call fails and the statuses collected so far are lost.
  for (const name of names)
    statuses[name] = await checkOrRequestPermission(PERMISSION_FUNCTIONS[name]?.[action]);
  return statuses;
}

export const systemPermissions: SystemPermissions = {
  checkPermissions: (names) => checkOrRequestPermissions(names, 'check'),
  requestPermissions: (names) => checkOrRequestPermissions(names, 'request'),
  isPermissionPromptOpen: () => false,
};
