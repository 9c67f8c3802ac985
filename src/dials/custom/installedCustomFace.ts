import { type CustomDialItem, DataCache, type InstalledCustomFace } from '../../platform/DataCache';
import { getFileName } from './imageFiles';

/**
 * Returns a text that is equal for watch faces that look the same. Images are compared by their file name, because the
 * phone and the cloud store the same image in different places.
 */
const getAppearanceKey = ({ picture, look }: Omit<InstalledCustomFace, 'mac'>) =>
  [getFileName(picture), look.colorItem.color, look.defaultSelectIndex, look.textPositionIndex].join(' ');

/** Stores which custom watch face is on a watch. */
export function saveInstalledFace(face: InstalledCustomFace): void {
  const cache = DataCache.getInstance();
  cache.saveInstalledCustomFaces({ ...cache.installedCustomFaces, [face.mac.toLowerCase()]: face });
}

export function getInstalledFace(mac: string): InstalledCustomFace | undefined {
  return DataCache.getInstance().installedCustomFaces[mac.toLowerCase()];
}

/** Whether the watch has a custom watch face with this image and design. */
export function isFaceInstalled(
  mac: string,
  imagePath: string,
  design: CustomDialItem,
  installedFace = getInstalledFace(mac),
): boolean {
  return (
    installedFace !== undefined &&
    getAppearanceKey(installedFace) === getAppearanceKey({ picture: imagePath, look: design })
  );
}
