import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { type FaceOwner, getOwnerKey, getStoredDesign } from './customFaceDesign';

const imageFolder = `${FileStore.documentsFolder}/dial`;

/** Returns the file name of a path or a URL. */
export const getFileName = (path: string) => path.replace(/\?.*/, '').replace(/.*\//, '');

/**
 * Returns the current path of an image. The stored one may be outdated, because the app's folder can move when the app
 * is updated.
 */
export function getCurrentImagePath(storedPath: string): string {
  return `${imageFolder}/${getFileName(storedPath)}`;
}

/** File names of images that an editor uses, or that are being sent to a watch. */
const fileNamesInUse = new Set<string>();

/** Copies an image that the user has picked. The copy exists until it's released and no draft needs it. */
export async function saveImage({ userId, pid }: FaceOwner, sourceUri: string, now: number): Promise<string> {
  const path = `${imageFolder}/${userId}-${pid}-${now}.jpg`;
  fileNamesInUse.add(getFileName(path));
  await FileStore.copy(sourceUri, path);
  return path;
}

/** Call this when an editor no longer needs its images. */
export function releaseImages(paths: readonly string[]): void {
  for (const path of paths) fileNamesInUse.delete(getFileName(path));
}

/** Deletes the user's images for a watch model, except those that are needed by a draft, an editor or an upload. */
export async function deleteUnusedImages(owner: FaceOwner): Promise<void> {
  const { userId, pid } = owner;
  const pendingFace = DataCache.getInstance().pendingCustomFaces[getOwnerKey(owner)];
  const draftImages = getStoredDesign(owner).icons;
  const neededFileNames = new Set([...fileNamesInUse, ...draftImages.map(({ uri }) => getFileName(uri))]);
  if (pendingFace) neededFileNames.add(getFileName(pendingFace.picture));
  const fileNames = await FileStore.list(imageFolder);
  const unusedFileNames = fileNames.filter(
    (name) => name.startsWith(`${userId}-${pid}-`) && !neededFileNames.has(name),
  );
  await Promise.all(unusedFileNames.map((name) => FileStore.remove(`${imageFolder}/${name}`)));
}
