import { type CustomDialItem, DataCache, type InstalledCustomFace } from '../../platform/DataCache';
import { getFileName } from './imageFiles';

/** Two pictures of one name are the same one, wherever the phone or the cloud keeps it by now. */
const getAppearanceKey = ({ picture, look }: Omit<InstalledCustomFace, 'mac'>) =>
  [getFileName(picture), look.colorItem.color, look.defaultSelectIndex, look.textPositionIndex].join(' ');

/** The watch has reported that it has the face. */
export function saveInstalledFace(face: InstalledCustomFace): void {
  const cache = DataCache.getInstance();
  cache.saveInstalledCustomFaces({ ...cache.installedCustomFaces, [face.mac.toLowerCase()]: face });
}

export function getInstalledFace(mac: string): InstalledCustomFace | undefined {
  return DataCache.getInstance().installedCustomFaces[mac.toLowerCase()];
}

/** Whether this is the picture face that the watch has, as far as its wearer can see. */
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
