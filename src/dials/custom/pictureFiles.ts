import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import { type FaceOwner, ownerKey, storedLook } from './look';

const folder = `${FileStore.documents}/dial`;

/** The file's name in a path, or in an address. */
export const nameOf = (path: string) => path.replace(/\?.*/, '').replace(/.*\//, '');

/** Where a picture is now: a phone may move the app's folders when it installs a newer version. */
export function pathOf(storedPath: string): string {
  return `${folder}/${nameOf(storedPath)}`;
}

/** Those of editors, and those on their way to a watch. */
const inUse = new Set<string>();

/** Keeps a picture that the user has picked until it is released and no draft needs it. */
export async function keepPicture({ userId, pid }: FaceOwner, address: string, now: number): Promise<string> {
  const path = `${folder}/${userId}-${pid}-${now}.jpg`;
  inUse.add(nameOf(path));
  await FileStore.copy(address, path);
  return path;
}

export function releasePictures(paths: readonly string[]): void {
  for (const path of paths) inUse.delete(nameOf(path));
}

/** Removes the user's pictures for a model that neither the draft nor the cloud needs any more. */
export async function tidyPictures(owner: FaceOwner): Promise<void> {
  const { userId, pid } = owner;
  const { owners, waitingFaces, customDialConfig, customDialConfigSecond } = DataCache.getInstance();
  const waiting = waitingFaces[ownerKey(owner)];
  const shared = owners.heirs.length > 0 ? [customDialConfig, customDialConfigSecond] : [];
  const drafted = [storedLook(owner), ...shared].flatMap(({ icons }) => icons);
  const needed = new Set([...inUse, ...drafted.map(({ uri }) => nameOf(uri))]);
  if (waiting) needed.add(nameOf(waiting.picture));
  // Before there were several users, the names began with the model.
  const starts = [`${userId}-${pid}-`, ...(userId === owners.unnamed ? [`${pid}-`] : [])];
  const names = await FileStore.list(folder);
  const surplus = names.filter((name) => starts.some((start) => name.startsWith(start)) && !needed.has(name));
  await Promise.all(surplus.map((name) => FileStore.remove(`${folder}/${name}`)));
}
