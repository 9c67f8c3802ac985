import { isActivityRunning } from '../../device/activities';
import { FileStore } from '../../platform/FileStore';
import { type FaceOwner, getStoredDesign } from './customFaceDesign';

const imageFolder = `${FileStore.documentsFolder}/dial`;

/** Returns the file name of a path or a URL. */
const getFileName = (path: string) => path.replace(/\?.*/, '').replace(/.*\//, '');

/** Whether two paths or URLs mean the same image. Its folder can change when the app is updated. */
export const isSameImage = (first: string, second: string) => getFileName(first) === getFileName(second);

/** Returns the current path of an image whose stored path may be outdated. */
export function getCurrentImagePath(storedPath: string): string {
  return `${imageFolder}/${getFileName(storedPath)}`;
}

/** Copies an image that the user has picked, and returns the path of the copy. */
export async function saveImage({ userId, pid }: FaceOwner, sourceUri: string, now: number): Promise<string> {
  const path = `${imageFolder}/${userId}-${pid}-${now}.jpg`;
  await FileStore.copy(sourceUri, path);
  return path;
}

/**
 * Deletes the user's images for a watch model, except those of the draft. Call this when the editor opens, before the
 * user picks an image. Does nothing during a transfer, because it may be sending an image.
 */
export async function deleteUnusedImages(owner: FaceOwner): Promise<void> {
  if (isActivityRunning('transfer')) return;
  const draftFileNames = getStoredDesign(owner).icons.map(({ uri }) => getFileName(uri));
  const fileNames = await FileStore.list(imageFolder);
  const unusedFileNames = fileNames.filter(
    (name) => name.startsWith(`${owner.userId}-${owner.pid}-`) && !draftFileNames.includes(name),
  );
  await Promise.all(unusedFileNames.map((name) => FileStore.remove(`${imageFolder}/${name}`)));
}
