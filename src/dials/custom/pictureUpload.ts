import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { Strings } from '../../i18n/lookup';
import { DataCache, type TakenFace, type WaitingFace } from '../../platform/DataCache';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { type FaceOwner, ownerKey, saveLook, storedLook } from './look';
import { nameOf, pathOf, tidyPictures } from './pictureFiles';

const cloud = new VmWatchFetchAccess();

/** A watch has taken the face: from now on the cloud is to get it, too, however often it refuses. */
export function uploadLater(owner: FaceOwner, face: TakenFace): void {
  const cache = DataCache.getInstance();
  cache.saveWaitingFaces({ ...cache.waitingFaces, [ownerKey(owner)]: face });
}

/** Gives the cloud the face that waits for it, and tells which one that is. Fails as the request does. */
export function uploadWaiting(owner: FaceOwner, signIn: UserSession): Promise<TakenFace | undefined> {
  return signIn.taskQueue.run(`face ${ownerKey(owner)}`, async () => {
    const face = DataCache.getInstance().waitingFaces[ownerKey(owner)];
    if (!face || face.isInCloud) return face;
    await upload(owner.pid, face, signIn);
    change(owner, face, { ...face, isInCloud: true });
    return face;
  });
}

/** The open editors: what they show of a draft must not change behind them. */
const editors = new Set<{ owner: string }>();

export function beginEdit(owner: FaceOwner): () => void {
  const editor = { owner: ownerKey(owner) };
  editors.add(editor);
  return () => editors.delete(editor);
}

export const isEdited = (owner: FaceOwner) => [...editors].some((editor) => editor.owner === ownerKey(owner));

export function isWaiting(owner: FaceOwner, picture: string): boolean {
  const waiting = DataCache.getInstance().waitingFaces[ownerKey(owner)];
  return waiting !== undefined && nameOf(waiting.picture) === nameOf(picture);
}

/** The user has deleted the picture: the cloud doesn't get it any more, or loses it where it was faster. */
export function withdrawUpload(owner: FaceOwner, picture: string): Promise<void> {
  const signIn = getCurrentSession();
  return signIn.taskQueue.run(`face ${ownerKey(owner)}`, async () => {
    const face = DataCache.getInstance().waitingFaces[ownerKey(owner)];
    if (!face || !isWaiting(owner, picture)) return;
    if (face.isInCloud) {
      const wish = { pid: owner.pid, customIndex: CUSTOM_INDEX };
      const dialId = await callCloudAs(signIn, cloud._onGetCustomDial, wish, ({ list }) => list[0]?.id);
      if (dialId !== undefined) await callCloudAs(signIn, cloud._onDeleteCustomDial, { dialId });
    }
    change(owner, face, undefined);
  });
}

/** The phone knows where the cloud keeps the picture, and needs its own copy no more. */
export function endUpload(owner: FaceOwner, face: TakenFace): void {
  // The cloud's copy takes the draft's place, unless the user has begun another one.
  const draft = storedLook(owner);
  if (nameOf(draft.icons[0]?.uri ?? '') === nameOf(face.picture)) saveLook(owner, { ...draft, icons: [] });
  change(owner, face, undefined);
  tidyPictures(owner).catch(() => {});
}

async function upload(pid: string, { picture }: TakenFace, signIn: UserSession): Promise<void> {
  const image = { imageUrl: pathOf(picture), imageName: 'custom1.jpg' };
  const formData = await new DeviceUtil()._onCreateFormData([image], {
    pid,
    name: Strings('custom'),
    describe: 'custom dial',
    tag: 'custom, album',
    customIndex: CUSTOM_INDEX,
  });
  await callCloudAs(signIn, cloud._onUpdateCustomDial, { pid, formData });
}

/** A newer face may wait by now. */
function change(owner: FaceOwner, face: TakenFace, next: WaitingFace | undefined): void {
  const cache = DataCache.getInstance();
  const { [ownerKey(owner)]: waiting, ...others } = cache.waitingFaces;
  if (waiting?.picture !== face.picture) return;
  cache.saveWaitingFaces({ ...others, ...(next && { [ownerKey(owner)]: next }) });
}
