/*
 * Runs `pickImage` from the tap to the result, with the picker, camera and image manipulator
 * replaced by mocks and the real overlays rendered in an `OverlayHost`. A pick renders an image
 * twice, once to load the photo upright and once after cropping, and both renders go through
 * `mockRender`. Tests that look at the moments in between queue unresolved promises with
 * `delayNextCall` and settle them one by one. The recorded widths show which crop area and resize
 * steps came out. Each action runs inside `act`, so that the overlays are up to date before the
 * screen is read.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Linking } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { pressBackKey } from '../../../../sim/phone/backKey';
import { phone } from '../../../platform/phone';
import { systemServices } from '../../../platform/systemServices';
import { setAppState } from '../../../platform/testing';
import { getScreenText } from '../../navigation/screenTesting';
import { OverlayHost } from '../overlay/OverlayHost';
import { pickImage } from './pickImage';

/**
 * Jest moves `jest.mock` calls above the imports, and lets their factories use outer variables
 * only if the names start with `mock`. The factories wrap these functions in arrow functions,
 * because the constants aren't initialized yet when the modules are loaded.
 */
const mockLaunchPicker = jest.fn();
/**
 * Without assets, `pickImage` returns undefined right after the camera closes, so the camera tests
 * never reach the crop view.
 */
const mockLaunchCamera = jest.fn(async () => ({ assets: null }));
jest.mock('expo-image-picker', () => ({
  launchImageLibraryAsync: () => mockLaunchPicker(),
  launchCameraAsync: () => mockLaunchCamera(),
}));

/** The sizes to which the photo was resized. */
const mockResizedTo: number[] = [];
/** The widths of the cropped areas. */
const mockCroppedWidths: number[] = [];
const mockRender = jest.fn();
jest.mock('expo-image-manipulator', () => ({
  SaveFormat: { JPEG: 'jpeg' },
  ImageManipulator: {
    // `crop` and `resize` have to return the same context, because `pickAndCropImage` chains
    // `crop` but ignores what `resize` returns.
    manipulate: () => {
      const context = {
        crop: ({ width }: { width: number }) => {
          mockCroppedWidths.push(width);
          return context;
        },
        resize: ({ width }: { width: number }) => {
          mockResizedTo.push(width);
          return context;
        },
        renderAsync: () => mockRender(),
      };
      return context;
    },
  },
}));
// `remove` has to return a promise, because `deleteImageFile` calls `catch` on it.
jest.mock('../../../platform/FileStore', () => ({ FileStore: { remove: async () => {} } }));

const size = { width: 466, height: 466 };
/**
 * A landscape photo: at zoom 1, its height fills the square frame, so the crop area is 3000 pixels
 * wide.
 */
const photo = { width: 4000, height: 3000, saveAsync: async () => ({ uri: 'result.jpg' }) };

const renderApp = () =>
  render(
    <SafeAreaInsetsContext value={{ top: 24, left: 0, right: 0, bottom: 0 }}>
      <OverlayHost />
    </SafeAreaInsetsContext>,
  );
const isLoading = () => screen.queryByRole('progressbar') !== null;

/** Starts to pick an image, and waits until the user sees the crop view or the reason why they can't pick one. */
async function startPicking(usesCamera: boolean): Promise<{ result: Promise<string | undefined> }> {
  // The promise is returned inside an object. An async function that returned it directly would
  // wait for it, but it stays pending until the user crops or cancels.
  let result: Promise<string | undefined> = Promise.resolve(undefined);
  await act(async () => {
    result = pickImage({ usesCamera, size });
  });
  await act(async () => {});
  return { result };
}

/** Returns a function that resolves the next call of the mock. */
function delayNextCall(mock: jest.Mock) {
  // The executor of a promise runs at once, so `resolveCall` is already the real resolver when
  // this function returns.
  let resolveCall = (_: unknown) => {};
  mock.mockReturnValueOnce(new Promise((resolve) => (resolveCall = resolve)));
  return (value: unknown) => act(async () => resolveCall(value));
}

beforeEach(() => {
  // Emptied in place, because the mocks keep writing to these same arrays.
  mockResizedTo.length = 0;
  mockCroppedWidths.length = 0;
});
// One test sends the app to the background. If it failed halfway, `waitForForeground` would
// otherwise hold up the next pick.
afterEach(() => setAppState('active'));

it('shows a loading indicator until the photo can be cropped, and again until the result is ready', async () => {
  renderApp();
  const selectPhoto = delayNextCall(mockLaunchPicker);
  // Values queued on a mock are used up in order: the first render loads the photo, the second one
  // crops it.
  const finishLoading = delayNextCall(mockRender);
  const finishCropping = delayNextCall(mockRender);
  let result: Promise<string | undefined> | undefined;
  await act(async () => {
    result = pickImage({ usesCamera: false, size });
  });
  expect(isLoading()).toBe(true);
  await selectPhoto({ assets: [{ uri: 'photo.jpg' }] });
  expect(isLoading()).toBe(true);
  await finishLoading(photo);
  expect(isLoading()).toBe(false);

  await act(async () => fireEvent.click(screen.getByText('OK')));
  expect(isLoading()).toBe(true);
  await finishCropping(photo);
  expect([isLoading(), await result]).toEqual([false, 'result.jpg']);
  // Computed backwards from 466: 3000 is more than twice 466 and more than twice 932, but not more
  // than twice 1864, so the steps start there.
  expect(mockResizedTo).toEqual([1864, 932, 466]);
});

it.each([
  [
    'the user cancels the selection',
    (selectPhoto: (value: unknown) => unknown) => selectPhoto({ assets: null }),
  ],
  ['the user presses the back key', () => act(async () => void pressBackKey())],
])('hides the loading indicator if %s', async (_, hide) => {
  renderApp();
  const selectPhoto = delayNextCall(mockLaunchPicker);
  await act(async () => void pickImage({ usesCamera: false, size }));
  expect(isLoading()).toBe(true);
  // In the back key case, the picker's promise stays pending, so the indicator has to close
  // without waiting for it.
  await hide(selectPhoto);
  expect(isLoading()).toBe(false);
});

it('crops the part of the photo that the user has zoomed to, or returns nothing if they cancel', async () => {
  renderApp();
  mockLaunchPicker.mockResolvedValue({ assets: [{ uri: 'photo.jpg' }] });
  mockRender.mockResolvedValue(photo);
  const { result: cancelledResult } = await startPicking(false);
  expect(getScreenText()).toBe('− | + | Cancel | OK');
  await act(async () => fireEvent.click(screen.getByText('Cancel')));
  expect(await cancelledResult).toBeUndefined();

  // Keeps only the widths of the three picks below.
  mockCroppedWidths.length = 0;
  for (const zoomButtons of ['', '+', '+−']) {
    const { result } = await startPicking(false);
    // Goes through the characters, so the empty string taps nothing. The minus is the character on
    // the button, not a hyphen.
    for (const button of zoomButtons) fireEvent.click(screen.getByText(button));
    await act(async () => fireEvent.click(screen.getByText('OK')));
    expect(await result).toBe('result.jpg');
  }
  // One tap on + zooms by 1.25, and 3000 / 1.25 = 2400. The tap on − takes it back to the full
  // 3000.
  expect(mockCroppedWidths).toEqual([3000, 2400, 3000]);
});

it.each([
  ['camera', true, 'CAMERA', 'Camera permission is disabled | Enable camera permission'],
  ['album', false, 'PHOTO_LIBRARY', 'Albums access not granted | '],
] as const)(
  'explains to users of an iPhone how to allow the %s, and opens the settings',
  async (_, usesCamera, permission, expectedText) => {
    jest.replaceProperty(phone, 'os', 'ios');
    const requestPermissions = jest.spyOn(systemServices, 'requestPermissions');
    requestPermissions.mockResolvedValue({ [permission]: 'blocked' });
    const openSettings = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
    renderApp();
    const { result } = await startPicking(usesCamera);
    // The result arrives while the dialog is still open, as `pickImage` doesn't wait for the
    // dialog.
    expect(await result).toBeUndefined();
    expect(requestPermissions).toHaveBeenCalledWith([permission]);
    expect(getScreenText()).toContain(expectedText);
    fireEvent.click(screen.getByText('GO TO SETTINGS'));
    expect(openSettings.mock.calls).toEqual([['app-settings:']]);
    // The button is still there after the tap on the settings button, which leaves the dialog
    // open.
    fireEvent.click(screen.getByText('GOT IT'));
    await waitFor(() => expect(getScreenText()).toBe(''));
  },
);

it('opens the camera of an Android phone only if the user allows it', async () => {
  renderApp();
  const requestPermissions = jest.spyOn(systemServices, 'requestPermissions');
  for (const status of ['denied', 'granted'] as const) {
    // In the second round, this proves that the denied request didn't open the camera. The result
    // can't tell, since it is undefined in both rounds.
    expect(mockLaunchCamera).not.toHaveBeenCalled();
    requestPermissions.mockResolvedValue({ CAMERA: status });
    const { result } = await startPicking(true);
    expect(await result).toBeUndefined();
  }
  expect(mockLaunchCamera).toHaveBeenCalledTimes(1);
});

it("doesn't open the crop view if the user has gone back while the photo was being loaded", async () => {
  renderApp();
  const selectPhoto = delayNextCall(mockLaunchPicker);
  const finishLoading = delayNextCall(mockRender);
  let result: Promise<string | undefined> | undefined;
  await act(async () => {
    result = pickImage({ usesCamera: false, size });
  });
  await selectPhoto({ assets: [{ uri: 'photo.jpg' }] });
  await act(async () => void pressBackKey());
  // The load still runs to its end after the back key. Only then does `pickAndCropImage` see that
  // it was cancelled and return before it opens the crop view.
  await finishLoading(photo);
  expect(screen.queryByText('OK')).toBeNull();
  expect(await result).toBeUndefined();
});

it("doesn't show the loading indicator in a new window, because the picker returns no result to it", async () => {
  const { unmount } = renderApp();
  delayNextCall(mockLaunchPicker);
  await act(async () => void pickImage({ usesCamera: false, size }));
  // Unmounting stands for Android closing the window. The open overlays outlive the host, so the
  // indicator has to close itself in the cleanup of its effect.
  unmount();
  renderApp();
  expect(isLoading()).toBe(false);
});

it('requests the permission and opens the camera after the return of a user who has left since the tap', async () => {
  const requestPermissions = jest.spyOn(systemServices, 'requestPermissions');
  setAppState('background');
  const result = pickImage({ usesCamera: true, size });
  // Gives the pending steps a chance to run. Otherwise the next check would pass even if
  // `pickImage` didn't wait for the foreground.
  await act(async () => {});
  expect(requestPermissions).not.toHaveBeenCalled();
  setAppState('active');
  await act(async () => void (await result));
  expect(mockLaunchCamera).toHaveBeenCalledTimes(1);
});
