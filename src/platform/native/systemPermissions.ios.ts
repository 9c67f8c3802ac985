import { Camera } from 'expo-camera';
import * as ImagePicker from 'expo-image-picker';
import * as Location from 'expo-location';
import type { PermissionStatus, PermissionStatuses, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

interface PermissionResult {
  granted: boolean;
  canAskAgain: boolean;
}

type PermissionCall = () => Promise<PermissionResult>;

// iOS shows these prompts itself when the native modules first use Bluetooth or the contacts.
const alwaysGranted: PermissionCall = async () => ({ granted: true, canAskAgain: true });

const PERMISSION_CALLS: Partial<Record<PhonePermission, { check: PermissionCall; request: PermissionCall }>> =
  {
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

async function getStatus(callSystem: PermissionCall | undefined): Promise<PermissionStatus> {
  if (!callSystem) return 'unavailable';
  const result = await callSystem();
  if (result.granted) return 'granted';
  return result.canAskAgain ? 'denied' : 'blocked';
}

/** Checks or requests permissions one after the other, because iOS ignores all but the first of several requests. */
async function getStatuses(
  names: readonly PhonePermission[],
  action: 'check' | 'request',
): Promise<PermissionStatuses> {
  const statuses: PermissionStatuses = {};
  for (const name of names) statuses[name] = await getStatus(PERMISSION_CALLS[name]?.[action]);
  return statuses;
}

export const systemPermissions: SystemPermissions = {
  checkPermissions: (names) => getStatuses(names, 'check'),
  requestPermissions: (names) => getStatuses(names, 'request'),
  isPermissionPromptOpen: () => false,
};
