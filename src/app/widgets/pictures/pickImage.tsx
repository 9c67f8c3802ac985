import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import * as ImagePicker from 'expo-image-picker';
import { Linking } from 'react-native';
import { WatchSettings } from '../../../device/enumerations';
import { Strings, StringsWithParams } from '../../../i18n/lookup';
import { ConsoleLog } from '../../../platform/ConsoleLog';
import { FileStore } from '../../../platform/FileStore';
import { phone } from '../../../platform/phone';
import { systemServices } from '../../../platform/systemServices';
import { openDialog } from '../openDialog';
import { openOverlay } from '../overlay/overlays';
import { toastShort } from '../toast';
import { shieldSecondTouch } from '../touchShield';
import { CropLayer } from './CropLayer';
import type { cropFor, Size } from './cropGeometry';

export interface PictureWishes {
  /** From the album otherwise. */
  isCamera: boolean;
  /** In pixels: the picture that comes has exactly this size. */
  size: Size;
  isRound?: boolean;
}

const ONLY_PHOTOS: ImagePicker.ImagePickerOptions = { mediaTypes: ['images'], quality: 1 };

/**
 * Asks the user for a picture and the part of it that he wants. Gives the address of a JPEG file, which the caller
 * removes when it is used, or nothing when the user wants none, allows none, or picked what is no picture.
 */
export async function pickImage(wishes: PictureWishes): Promise<string | undefined> {
  if (!(await isAllowed(wishes.isCamera))) return undefined;
  try {
    return await pickAndCrop(wishes);
  } catch (error) {
    ConsoleLog._onConsoleLog('pickPicture', String(error));
    toastShort(Strings('get_image_error'));
    return undefined;
  }
}

async function pickAndCrop({ isCamera, size, isRound }: PictureWishes): Promise<string | undefined> {
  const pick = isCamera ? ImagePicker.launchCameraAsync : ImagePicker.launchImageLibraryAsync;
  const [asset] = (await pick(ONLY_PHOTOS)).assets ?? [];
  if (!asset) return undefined;
  // The picker's own copy of the whole photo, and then the upright one.
  const copies = [asset.uri];
  try {
    // What the picker says of the size may be from before the picture was turned upright.
    const upright = await ImageManipulator.manipulate(asset.uri).renderAsync();
    const { uri } = await upright.saveAsync({ format: SaveFormat.JPEG, compress: 1 });
    copies.push(uri);
    const crop = await askForCrop({ uri, width: upright.width, height: upright.height }, size, isRound);
    if (!crop) return undefined;
    const cropped = await ImageManipulator.manipulate(uri).crop(crop).resize(size).renderAsync();
    return (await cropped.saveAsync({ format: SaveFormat.JPEG, compress: 1 })).uri;
  } finally {
    copies.forEach(deleteImageFile);
  }
}

export function deleteImageFile(address: string): void {
  FileStore.remove(address).catch(() => {});
}

type Crop = ReturnType<typeof cropFor>;

function askForCrop(
  picture: Size & { uri: string },
  size: Size,
  isRound?: boolean,
): Promise<Crop | undefined> {
  return new Promise((resolve) => {
    const settle = (crop?: Crop) => {
      layer.close();
      shieldSecondTouch();
      resolve(crop);
    };
    const layer = openOverlay(
      'modal',
      <CropLayer {...{ picture, size, isRound }} onCrop={settle} onCancel={() => settle()} />,
    );
  });
}

/** Android wants a permission for the camera only. iOS asks for both, and shows its own picker unless refused for good. */
async function isAllowed(isCamera: boolean): Promise<boolean> {
  if (phone.kind === 'android' && !isCamera) return true;
  const permission = isCamera ? 'CAMERA' : 'PHOTO_LIBRARY';
  const answer = (await systemServices.requestPermissions([permission]))[permission];
  if (answer !== 'granted') ConsoleLog._onConsoleLog('pickPicture', `${permission} is ${answer}`);
  if (phone.kind === 'android') return answer === 'granted';
  if (answer === 'blocked') showTip(isCamera ? 'camera' : 'photo');
  return answer !== 'blocked';
}

/** The tip stays while the user is in the settings, to which it leads. */
function showTip(subject: 'camera' | 'photo'): void {
  const dialog = openDialog({
    title: Strings(`${subject}_permission_tip`),
    content: StringsWithParams(`${subject}_permission_desc`, { s: WatchSettings.app_name }),
    leftTitle: Strings('know_desc'),
    rightTitle: Strings('go_set_desc'),
    leftButFunc: () => dialog.close(),
    rightButFunc: () => {
      Linking.openURL('app-settings:').catch(() => {});
    },
  });
}
