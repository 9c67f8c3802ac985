import { type CustomDialItem, DataCache, type InstalledCustomFace } from '../../platform/DataCache';
import { isSameImage } from './imageFiles';

/** Stores which custom watch face is on a watch. */
export function saveInstalledFace(face: InstalledCustomFace): void {
  const cache = DataCache.getInstance();
  cache.saveInstalledCustomFaces({ ...cache.installedCustomFaces, [face.mac.toLowerCase()]: face });
}

export function getInstalledFace(mac: string): InstalledCustomFace | undefined {
  return DataCache.getInstance().installedCustomFaces[mac.toLowerCase()];
}

/** Whether the custom watch face on a watch has this image and design. */
export function hasAppearance(
  { picture, look }: InstalledCustomFace,
  imagePath: string,
  design: CustomDialItem,
): boolean {
  return (
    isSameImage(picture, imagePath) &&
    look.colorItem.color === design.colorItem.color &&
    look.defaultSelectIndex === design.defaultSelectIndex &&
    look.textPositionIndex === design.textPositionIndex
  );
}
