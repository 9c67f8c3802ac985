import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { type FaceOwner, getOwnerKey, getStoredDesign } from './customFaceDesign';

const imageFolder = `${FileStore.documents}/dial`;

/** The file's name in a path, or in an address. */
export const getFileName = (path: string) => path.replace(/\?.*/, '').replace(/.*\//, '');

/** Where a picture is now: a phone may move the app's folders when it installs a newer version. */
export function getCurrentPath(storedPath: string): string {
  return `${imageFolder}/${getFileName(storedPath)}`;
}

/** Those of editors, and those on their way to a watch. */
const namesInUse = new Set<string>();

/** Keeps a picture that the user has picked until it is released and no draft needs it. */
export async function saveImage({ userId, pid }: FaceOwner, sourceUri: string, now: number): Promise<string> {
  const path = `${imageFolder}/${userId}-${pid}-${now}.jpg`;
  namesInUse.add(getFileName(path));
  await FileStore.copy(sourceUri, path);
  return path;
}

export function releaseImages(paths: readonly string[]): void {
  for (const path of paths) namesInUse.delete(getFileName(path));
}

/** Removes the user's pictures for a model that neither the draft nor the cloud needs any more. */
export async function deleteUnusedImages(owner: FaceOwner): Promise<void> {
  const { userId, pid } = owner;
  const { recordOwners, pendingCustomFaces, customDialConfig, customDialConfigSecond } =
    DataCache.getInstance();
  const pendingFace = pendingCustomFaces[getOwnerKey(owner)];
  const oldDesigns = recordOwners.heirs.length > 0 ? [customDialConfig, customDialConfigSecond] : [];
  const draftImages = [getStoredDesign(owner), ...oldDesigns].flatMap(({ icons }) => icons);
  const neededNames = new Set([...namesInUse, ...draftImages.map(({ uri }) => getFileName(uri))]);
  if (pendingFace) neededNames.add(getFileName(pendingFace.picture));
  // Before there were several users, the names began with the model.
  const namePrefixes = [`${userId}-${pid}-`, ...(userId === recordOwners.unnamed ? [`${pid}-`] : [])];
  const fileNames = await FileStore.list(imageFolder);
  const unusedNames = fileNames.filter(
    (name) => namePrefixes.some((prefix) => name.startsWith(prefix)) && !neededNames.has(name),
  );
  await Promise.all(unusedNames.map((name) => FileStore.remove(`${imageFolder}/${name}`)));
}
