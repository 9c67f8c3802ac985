import { callCloudAs } from '../../cloud/callCloud';
import type { UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { Strings } from '../../i18n/lookup';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { type FaceOwner, getStoredDesign, saveStoredDesign } from './customFaceDesign';
import { getCurrentImagePath, isSameImage } from './imageFiles';
import { getInstalledFace, saveInstalledFace } from './installedCustomFace';

type Watch = FaceOwner & { readonly mac: string };

/** Returns the image on the watch if it still has to be uploaded. The draft keeps an image until then. */
export function getPendingImage(watch: Watch): string | undefined {
  const picture = getInstalledFace(watch.mac)?.picture;
  return picture && getStoredDesign(watch).icons.find(({ uri }) => isSameImage(uri, picture))?.uri;
}

/** Uploads an image. It replaces the previous one in the cloud. */
export async function uploadImage(pid: string, imagePath: string, session: UserSession): Promise<void> {
  const image = { imageUrl: getCurrentImagePath(imagePath), imageName: 'custom1.jpg' };
  const formData = await new DeviceUtil()._onCreateFormData([image], {
    pid,
    name: Strings('custom'),
    describe: 'custom dial',
    tag: 'custom, album',
    customIndex: CUSTOM_INDEX,
  });
  await callCloudAs(session, new VmWatchFetchAccess()._onUpdateCustomDial, { pid, formData });
}

/** Uses the cloud's copy of an uploaded image from now on. The user may have changed the design during the upload. */
export function replaceUploadedImage(watch: Watch, imagePath: string, imageUrl: string): void {
  const installedFace = getInstalledFace(watch.mac);
  if (installedFace && isSameImage(installedFace.picture, imagePath))
    saveInstalledFace({ ...installedFace, picture: imageUrl });
  const design = getStoredDesign(watch);
  const imageIndex = design.icons.findIndex(({ uri }) => isSameImage(uri, imagePath));
  // The images before it are newer.
  if (imageIndex >= 0) saveStoredDesign(watch, { ...design, icons: design.icons.slice(0, imageIndex) });
}
