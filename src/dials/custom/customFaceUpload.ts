import { callCloudAs } from '../../cloud/callCloud';
import { getCurrentSession, type UserSession } from '../../cloud/UserSession';
import { VmWatchFetchAccess } from '../../cloud/VmWatchFetchAccess';
import { DeviceUtil } from '../../device/DeviceUtil';
import { Strings } from '../../i18n/lookup';
import { DataCache, type InstalledCustomFace, type PendingCustomFace } from '../../platform/DataCache';
import { CUSTOM_INDEX } from '../faces/faceRecords';
import { type FaceOwner, getOwnerKey, getStoredDesign, saveStoredDesign } from './customFaceDesign';
import { deleteUnusedImages, getCurrentImagePath, getFileName } from './imageFiles';

const cloud = new VmWatchFetchAccess();

/** Stores a watch face that has to be uploaded. The upload is repeated until it succeeds. */
export function queueFaceUpload(owner: FaceOwner, face: InstalledCustomFace): void {
  const cache = DataCache.getInstance();
  cache.savePendingCustomFaces({ ...cache.pendingCustomFaces, [getOwnerKey(owner)]: face });
}

/** Uploads the pending watch face and returns it. Fails if the request fails. */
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

/** Editors that are open. An upload must not change the design that they show. */
const openEditors = new Set<{ ownerKey: string }>();

/** Registers an open editor. Call the returned function when it closes. */
export function registerOpenEditor(owner: FaceOwner): () => void {
  const editor = { ownerKey: getOwnerKey(owner) };
  openEditors.add(editor);
  return () => openEditors.delete(editor);
}

export const isEditorOpen = (owner: FaceOwner) =>
  [...openEditors].some((editor) => editor.ownerKey === getOwnerKey(owner));

export function isUploadPending(owner: FaceOwner, imagePath: string): boolean {
  const pendingFace = DataCache.getInstance().pendingCustomFaces[getOwnerKey(owner)];
  return pendingFace !== undefined && getFileName(pendingFace.picture) === getFileName(imagePath);
}

/** Cancels the upload of a deleted image. If it's already uploaded, deletes it from the cloud. */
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

/** Ends an upload once the image's URL is known. The phone's own copy is no longer needed. */
export function finishFaceUpload(owner: FaceOwner, face: InstalledCustomFace): void {
  // Use the cloud's copy instead of the draft's image, unless the user has already started another draft.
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
  const image = { imageUrl: getCurrentImagePath(picture), imageName: 'custom1.jpg' };
  const formData = await new DeviceUtil()._onCreateFormData([image], {
    pid,
    name: Strings('custom'),
    describe: 'custom dial',
    tag: 'custom, album',
    customIndex: CUSTOM_INDEX,
  });
  await callCloudAs(session, cloud._onUpdateCustomDial, { pid, formData });
}

/** Replaces or removes the pending watch face, unless there is a newer one. */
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
