import { FileStore } from '../../platform/FileStore';

const folder = `${FileStore.documents}/dial`;

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** Where a picture is now: a phone may move the app's folders when it installs a newer version. */
export function pathOf(storedPath: string): string {
  return `${folder}/${nameOf(storedPath)}`;
}

/** Keeps a picture that the user has picked for as long as he may want it. */
export async function keepPicture(pid: string, address: string, now: number): Promise<string> {
  const path = `${folder}/${pid}-${now}.jpg`;
  await FileStore.copy(address, path);
  return path;
}

/** Removes the pictures of a model that no draft needs any more. */
export async function tidyPictures(pid: string, neededPaths: readonly string[]): Promise<void> {
  const needed = neededPaths.map(nameOf);
  const names = await FileStore.list(folder);
  const surplus = names.filter((name) => name.startsWith(`${pid}-`) && !needed.includes(name));
  await Promise.all(surplus.map((name) => FileStore.remove(`${folder}/${name}`)));
}
