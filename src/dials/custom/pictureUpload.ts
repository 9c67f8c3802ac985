import { askAs } from '../../cloud/ask';
import type { SignIn } from '../../cloud/SignIn';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { Strings } from '../../i18n/lookup';
import { DataCache, type TakenFace } from '../../platform/DataCache';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { type FaceOwner, ownerKey, saveLook, storedLook } from './look';
import { nameOf, pathOf, tidyPictures } from './pictureFiles';

/** A watch has taken the face: from now on the cloud is to get it, too, however often it refuses. */
export function uploadLater(owner: FaceOwner, face: TakenFace): void {
  const cache = DataCache.getInstance();
  cache.saveWaitingFaces({ ...cache.waitingFaces, [ownerKey(owner)]: face });
}

/** Gives the cloud the face that waits for it, if there is one. Fails as the request does. */
export function uploadWaiting(owner: FaceOwner, signIn: SignIn): Promise<TakenFace | undefined> {
  return signIn.turns.take(`face ${ownerKey(owner)}`, async () => {
    const face = DataCache.getInstance().waitingFaces[ownerKey(owner)];
    if (face) await upload(owner, face, signIn);
    return face;
  });
}

async function upload(owner: FaceOwner, face: TakenFace, signIn: SignIn): Promise<void> {
  const { pid } = owner;
  const picture = { imageUrl: pathOf(face.picture), imageName: 'custom1.jpg' };
  const formData = await new DeviceUtil()._onCreateFormData([picture], {
    pid,
    name: Strings('custom'),
    describe: 'custom dial',
    tag: 'custom, album',
    customIndex: CUSTOM_INDEX,
  });
  await askAs(signIn, new VmWatchFetchAccess()._onUpdateCustomDial, { pid, formData });

  const cache = DataCache.getInstance();
  const { [ownerKey(owner)]: waiting, ...others } = cache.waitingFaces;
  if (waiting?.picture === face.picture) cache.saveWaitingFaces(others);
  // The cloud's copy takes the draft's place, unless the user has begun another one.
  const draft = storedLook(owner);
  const isDraft = nameOf(draft.icons[0]?.uri ?? '') === nameOf(face.picture);
  if (isDraft) saveLook(owner, { ...draft, icons: [] });
  await tidyPictures(owner).catch(() => {});
}
