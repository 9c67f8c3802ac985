import { systemServices } from '../../../platform/systemServices';
import { setAppState } from '../../../platform/testing';
import { pickImage } from './pickImage';

const mockLaunchCamera = jest.fn(async () => ({ assets: null }));
jest.mock('expo-image-picker', () => ({ launchCameraAsync: () => mockLaunchCamera() }));

afterEach(() => setAppState('active'));

it('requests the permission and opens the camera after the return of a user who has left since the tap', async () => {
  const requestPermissions = jest.spyOn(systemServices, 'requestPermissions');
  setAppState('background');
  const result = pickImage({ usesCamera: true, size: { width: 466, height: 466 } });
  await new Promise((resolve) => setTimeout(resolve));
  expect(requestPermissions).not.toHaveBeenCalled();
  setAppState('active');
  await result;
  expect(mockLaunchCamera).toHaveBeenCalledTimes(1);
});
