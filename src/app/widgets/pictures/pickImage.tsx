import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import { useEffect } from 'react';
import { Linking } from 'react-native';
import { WatchSettings } from '../../../device/enumerations';
import { Strings, StringsWithParams } from '../../../i18n/lookup';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { FileStore } from '../../../platform/FileStore';
import { phone } from '../../../platform/phone';
import { systemServices } from '../../../platform/systemServices';
import { waitForForeground } from '../../../platform/waitForForeground';
import { CurrentScreenContext } from '../../context/currentScreen';
import { CommonLoadingView } from '../CommonLoadingView';
import { openDialog } from '../openDialog';
import { openOverlay } from '../overlay/overlays';
import { toastShort } from '../toast';
import { blockSecondTap } from '../touchBlocker';
import { CropOverlay } from './CropOverlay';
import { type getCropArea, getResizeSteps, type Size } from './cropGeometry';

export interface ImagePickOptions {
  /** Whether to take a photo with the camera. Otherwise, the user selects one from the album. */
  usesCamera: boolean;
  /** Exact size of the result in pixels. */
  size: Size;
  isRound?: boolean;
}

const PICKER_OPTIONS: ImagePicker.ImagePickerOptions = { mediaTypes: ['images'], quality: 1 };

/**
 * Lets the user pick and crop an image. Returns the URI of a JPEG file, which the caller has to delete after use.
 * Returns undefined if the user cancels, denies access, or picks a file that isn't an image.
 */
export async function pickImage(options: ImagePickOptions): Promise<string | undefined> {
  // The user may have left the app since their tap.
  await waitForForeground();
  if (!(await requestImagePermission(options.usesCamera))) return undefined;
  try {
    return await pickAndCropImage(options);
  } catch (error) {
    ConsoleLog._onConsoleLog('pickImage', String(error));
    toastShort(Strings('get_image_error'));
    return undefined;
  }
}

async function pickAndCropImage({
  usesCamera,
  size,
  isRound,
}: ImagePickOptions): Promise<string | undefined> {
  const launchPicker = usesCamera ? ImagePicker.launchCameraAsync : ImagePicker.launchImageLibraryAsync;
  // Files to delete afterwards: the picker's copy of the photo, and the rotated photo.
  const tempUris: string[] = [];
  let isCancelled = false;
  let hideLoading = showLoading(() => {
    isCancelled = true;
  });
  try {
    const [asset] = (await launchPicker(PICKER_OPTIONS)).assets ?? [];
    if (!asset) return undefined;
    tempUris.push(asset.uri);
    // Use the size of the rotated image. The picker may report the size before the rotation.
    const uprightImage = await ImageManipulator.manipulate(asset.uri).renderAsync();
    const { uri } = await uprightImage.saveAsync({ format: SaveFormat.JPEG, compress: 1 });
    tempUris.push(uri);
    hideLoading();
    if (isCancelled) return undefined;
    const cropArea = await requestCropArea(
      { uri, width: uprightImage.width, height: uprightImage.height },
      size,
      isRound,
    );
    if (!cropArea) return undefined;
    hideLoading = showLoading();
    const manipulation = ImageManipulator.manipulate(uprightImage).crop(cropArea);
    for (const stepSize of getResizeSteps(cropArea, size)) manipulation.resize(stepSize);
    const croppedImage = await manipulation.renderAsync();
    return (await croppedImage.saveAsync({ format: SaveFormat.JPEG, compress: 1 })).uri;
  } finally {
    hideLoading();
    tempUris.forEach(deleteImageFile);
  }
}

/**
 * Covers the app with a loading indicator, and returns a function that hides it. The user can go back, too, because it
 * takes long to load a photo that is only in the cloud.
 */
function showLoading(onBack?: () => void): () => void {
  const overlay = openOverlay('modal', <LoadingIndicator onBack={onBack} onHide={() => overlay.close()} />);
  return overlay.close;
}

function LoadingIndicator({ onBack, onHide }: { onBack?: () => void; onHide: () => void }) {
  // While the picker is open, Android may close the app's window and open a new one later. The picker then never returns
  // a result, so the new window must not show the indicator.
  useEffect(() => onHide, [onHide]);
  const goBack = () => {
    onBack?.();
    onHide();
  };
  return (
    <CurrentScreenContext value={{ isFocused: true, leave: goBack }}>
      <CommonLoadingView show />
    </CurrentScreenContext>
  );
}

export function deleteImageFile(uri: string): void {
  FileStore.remove(uri).catch(() => {});
}

type CropArea = ReturnType<typeof getCropArea>;

function requestCropArea(
  image: Size & { uri: string },
  targetSize: Size,
  isRound?: boolean,
): Promise<CropArea | undefined> {
  return new Promise((resolve) => {
    const finish = (cropArea?: CropArea) => {
      overlay.close();
      blockSecondTap();
      resolve(cropArea);
    };
    const overlay = openOverlay(
      'modal',
      <CropOverlay {...{ image, targetSize, isRound }} onCrop={finish} onCancel={() => finish()} />,
    );
  });
}

/**
 * Whether the app may use the camera or the album. Android requires a permission only for the camera. iOS asks for
 * both, but its own picker still works unless the user has blocked access.
 */
async function requestImagePermission(usesCamera: boolean): Promise<boolean> {
  if (phone.os === 'android' && !usesCamera) return true;
  const permission = usesCamera ? 'CAMERA' : 'PHOTO_LIBRARY';
  const status = (await systemServices.requestPermissions([permission]))[permission];
  if (status !== 'granted') ConsoleLog._onConsoleLog('pickImage', `${permission} is ${status}`);
  if (phone.os === 'android') return status === 'granted';
  if (status === 'blocked') showPermissionDialog(usesCamera ? 'camera' : 'photo');
  return status !== 'blocked';
}

/** The dialog stays open while the user is in the phone's settings, which it opens. */
function showPermissionDialog(permission: 'camera' | 'photo'): void {
  const dialog = openDialog({
    title: Strings(`${permission}_permission_tip`),
    content: StringsWithParams(`${permission}_permission_desc`, { s: WatchSettings.app_name }),
    leftTitle: Strings('know_desc'),
    rightTitle: Strings('go_set_desc'),
    leftButFunc: () => dialog.close(),
    rightButFunc: () => {
      Linking.openURL('app-settings:').catch(() => {});
    },
  });
}
