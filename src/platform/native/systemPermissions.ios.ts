import { Camera } from 'expo-camera';
import * as ImagePicker from 'expo-image-picker';
import * as Location from 'expo-location';
import type { PermissionStatus, PermissionStatuses, PhonePermission } from './SystemServices';
import type { SystemPermissions } from './systemPermissions';

interface Answer {
  granted: boolean;
  canAskAgain: boolean;
}

type Question = () => Promise<Answer>;

// iOS asks by itself when the native layer first turns to the radio or to the contacts.
const granted: Question = async () => ({ granted: true, canAskAgain: true });

const QUESTIONS: Partial<Record<PhonePermission, { check: Question; request: Question }>> = {
  BLUETOOTH: { check: granted, request: granted },
  READ_CONTACTS: { check: granted, request: granted },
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

async function ask(question: Question | undefined): Promise<PermissionStatus> {
  if (!question) return 'unavailable';
  const answer = await question();
  if (answer.granted) return 'granted';
  return answer.canAskAgain ? 'denied' : 'blocked';
}

/** One question after the other, or iOS drops all but the first. */
async function askEach(
  names: readonly PhonePermission[],
  kind: 'check' | 'request',
): Promise<PermissionStatuses> {
  const answers: PermissionStatuses = {};
  for (const name of names) answers[name] = await ask(QUESTIONS[name]?.[kind]);
  return answers;
}

export const systemPermissions: SystemPermissions = {
  checkPermissions: (names) => askEach(names, 'check'),
  requestPermissions: (names) => askEach(names, 'request'),
  isPermissionPromptOpen: () => false,
};
