/*
 * Runs the iPhone's permission code against mocked Expo modules which act like one phone. Each
 * mocked permission keeps its own status, but all of them share the open prompt and the list of
 * prompts shown. The test checks, requests and checks again, so each step depends on the statuses
 * left by the one before.
 */
import type { PhonePermission } from './SystemServices';
import { systemPermissions } from './systemPermissions.ios';

const mockAllow = { granted: true, canAskAgain: true };
const mockRefuse = { granted: false, canAskAgain: false };
/** The user's answer to each permission prompt. */
const mockAnswers: Readonly<Record<string, typeof mockAllow>> = {
  camera: mockAllow,
  photos: mockRefuse,
  location: mockAllow,
  'location in the background': mockRefuse,
};
const mockShownPrompts: string[] = [];
let mockIsPromptOpen = false;

/** Returns the functions with which an iPhone checks and requests a permission. */
function mockPermission(name: string) {
  // Jest can run the mock factories while the imports load, before the constants above have their
  // values. So this status is written out, and the constants are only read once a permission is
  // checked or requested.
  let status = { granted: false, canAskAgain: true };
  const check = async () => status;
  const request = async () => {
    // iPhones ignore a request while they show the prompt of another one.
    if (mockIsPromptOpen) return status;
    mockIsPromptOpen = true;
    mockShownPrompts.push(name);
    // Keeps the prompt open for a moment. Without this, requests made in parallel would each
    // finish before the next one starts, and the test couldn't detect them.
    await Promise.resolve();
    mockIsPromptOpen = false;
    status = mockAnswers[name] ?? status;
    return status;
  };
  return [check, request];
}

jest.mock('expo-camera', () => {
  const [getCameraPermissionsAsync, requestCameraPermissionsAsync] = mockPermission('camera');
  return { Camera: { getCameraPermissionsAsync, requestCameraPermissionsAsync } };
});
jest.mock('expo-image-picker', () => {
  const [getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync] = mockPermission('photos');
  return { getMediaLibraryPermissionsAsync, requestMediaLibraryPermissionsAsync };
});
jest.mock('expo-location', () => {
  const [getForegroundPermissionsAsync, requestForegroundPermissionsAsync] = mockPermission('location');
  const [getBackgroundPermissionsAsync, requestBackgroundPermissionsAsync] = mockPermission(
    'location in the background',
  );
  return {
    getForegroundPermissionsAsync,
    requestForegroundPermissionsAsync,
    getBackgroundPermissionsAsync,
    requestBackgroundPermissionsAsync,
  };
});

it('asks users of an iPhone for each permission, and reports what they have answered', async () => {
  const permissions: PhonePermission[] = [
    'CAMERA',
    'PHOTO_LIBRARY',
    'LOCATION_WHEN_IN_USE',
    'LOCATION_ALWAYS',
  ];
  expect(Object.values(await systemPermissions.checkPermissions(permissions))).toEqual(
    Array(4).fill('denied'),
  );
  expect(mockShownPrompts).toEqual([]);

  const expectedStatuses = {
    CAMERA: 'granted',
    PHOTO_LIBRARY: 'blocked',
    LOCATION_WHEN_IN_USE: 'granted',
    LOCATION_ALWAYS: 'blocked',
  };
  expect(await systemPermissions.requestPermissions(permissions)).toEqual(expectedStatuses);
  // The names in `mockAnswers` are in the order of the requested permissions. If the requests ran
  // in parallel, only "camera" would be in the list.
  expect(mockShownPrompts).toEqual(Object.keys(mockAnswers));
  expect(await systemPermissions.checkPermissions(permissions)).toEqual(expectedStatuses);
});
