import { DataCache } from '../../platform/DataCache';
import { FileStore } from '../../platform/FileStore';
import type { FaceOwner } from './look';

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

/** Removes the user's pictures for a model that nothing needs any more. */
export async function tidyPictures({ userId, pid }: FaceOwner): Promise<void> {
  const { faceDrafts, waitingFaces } = DataCache.getInstance();
  const needed = new Set([
    ...inUse,
    ...Object.values(faceDrafts).flatMap(({ icons }) => icons.map(({ uri }) => nameOf(uri))),
    ...Object.values(waitingFaces).map(({ picture }) => nameOf(picture)),
  ]);
  // Names once began with the model.
  const isHis = (name: string) => name.startsWith(`${userId}-${pid}-`) || name.startsWith(`${pid}-`);
  const surplus = (await FileStore.list(folder)).filter((name) => isHis(name) && !needed.has(name));
  await Promise.all(surplus.map((name) => FileStore.remove(`${folder}/${name}`)));
}
