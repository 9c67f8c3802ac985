import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { Strings } from '../../i18n/lookup';
import { DataCache, type InstalledCustomFace, type PendingCustomFace } from '../../platform/DataCache';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { type FaceOwner, getOwnerKey, getStoredDesign, saveStoredDesign } from './customFaceDesign';
import { deleteUnusedImages, getCurrentPath, getFileName } from './imageFiles';

const cloud = new VmWatchFetchAccess();

/** A watch has taken the face: from now on the cloud is to get it, too, however often it refuses. */
export function queueFaceUpload(owner: FaceOwner, face: InstalledCustomFace): void {
  const cache = DataCache.getInstance();
  cache.savePendingCustomFaces({ ...cache.pendingCustomFaces, [getOwnerKey(owner)]: face });
}

/** Gives the cloud the face that waits for it, and tells which one that is. Fails as the request does. */
export function uploadPendingFace(
  owner: FaceOwner,
  session: UserSession,
): Promise<InstalledCustomFace | undefined> {
  return session.taskQueue.run(`face ${getOwnerKey(owner)}`, async () => {
    const face = DataCache.getInstance().pendingCustomFaces[getOwnerKey(owner)];
    if (!face || face.isInCloud) return face;
    await uploadFace(owner.pid, face, session);
    replacePendingFace(owner, face, { ...face, isInCloud: true });
    return face;
  });
}

/** The open editors: what they show of a draft must not change behind them. */
const openEditors = new Set<{ ownerKey: string }>();

export function registerOpenEditor(owner: FaceOwner): () => void {
  const editor = { ownerKey: getOwnerKey(owner) };
  openEditors.add(editor);
  return () => openEditors.delete(editor);
}

export const isBeingEdited = (owner: FaceOwner) =>
  [...openEditors].some((editor) => editor.ownerKey === getOwnerKey(owner));

export function isUploadPending(owner: FaceOwner, imagePath: string): boolean {
  const pendingFace = DataCache.getInstance().pendingCustomFaces[getOwnerKey(owner)];
  return pendingFace !== undefined && getFileName(pendingFace.picture) === getFileName(imagePath);
}

/** The user has deleted the picture: the cloud doesn't get it any more, or loses it where it was faster. */
export function cancelFaceUpload(owner: FaceOwner, imagePath: string): Promise<void> {
  const session = getCurrentSession();
  return session.taskQueue.run(`face ${getOwnerKey(owner)}`, async () => {
    const face = DataCache.getInstance().pendingCustomFaces[getOwnerKey(owner)];
    if (!face || !isUploadPending(owner, imagePath)) return;
    if (face.isInCloud) {
      const params = { pid: owner.pid, customIndex: CUSTOM_INDEX };
      const dialId = await callCloudAs(session, cloud._onGetCustomDial, params, ({ list }) => list[0]?.id);
      if (dialId !== undefined) await callCloudAs(session, cloud._onDeleteCustomDial, { dialId });
    }
    replacePendingFace(owner, face, undefined);
  });
}

/** The phone knows where the cloud keeps the picture, and needs its own copy no more. */
export function finishFaceUpload(owner: FaceOwner, face: InstalledCustomFace): void {
  // The cloud's copy takes the draft's place, unless the user has begun another one.
  const draft = getStoredDesign(owner);
  if (getFileName(draft.icons[0]?.uri ?? '') === getFileName(face.picture))
    saveStoredDesign(owner, { ...draft, icons: [] });
  replacePendingFace(owner, face, undefined);
  deleteUnusedImages(owner).catch(() => {});
}

async function uploadFace(
  pid: string,
  { picture }: InstalledCustomFace,
  session: UserSession,
): Promise<void> {
  const image = { imageUrl: getCurrentPath(picture), imageName: 'custom1.jpg' };
  const formData = await new DeviceUtil()._onCreateFormData([image], {
    pid,
    name: Strings('custom'),
    describe: 'custom dial',
    tag: 'custom, album',
    customIndex: CUSTOM_INDEX,
  });
  await callCloudAs(session, cloud._onUpdateCustomDial, { pid, formData });
}

/** A newer face may wait by now. */
function replacePendingFace(
  owner: FaceOwner,
  face: InstalledCustomFace,
  newFace: PendingCustomFace | undefined,
): void {
  const cache = DataCache.getInstance();
  const { [getOwnerKey(owner)]: pendingFace, ...otherFaces } = cache.pendingCustomFaces;
  if (pendingFace?.picture !== face.picture) return;
  cache.savePendingCustomFaces({ ...otherFaces, ...(newFace && { [getOwnerKey(owner)]: newFace }) });
}
