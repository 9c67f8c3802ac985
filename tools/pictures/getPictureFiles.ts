/*
 * Flattens the picture folders into the list of PNG files, with one entry per picture and theme.
 */
import type { Theme } from './colors';
import type { Picture, PictureFolder } from './picture';
import { pictureFolders } from './tables';

export interface PictureFile {
  /** The path below `res/image`, for example "home/icon_delete_dark.png". */
  path: string;
  theme: Theme;
  picture: Picture;
}

export function getPictureFiles(): PictureFile[] {
  return pictureFolders.flatMap(getFilesOfFolder);
}

function getFilesOfFolder({ folder, pictures }: PictureFolder): PictureFile[] {
  return Object.entries(pictures).flatMap(([name, picture]) => {
    const lightFile: PictureFile = { path: `${folder}/${name}.png`, theme: 'light', picture };
    if (picture.darkFile === null) return [lightFile];
    // Only undefined reaches the fallback, since null has returned above: "home" and "icon_delete"
    // give "home/icon_delete_dark". A given darkFile is used without the folder, but also without
    // its extension.
    const darkPath = picture.darkFile ?? `${folder}/${name}_dark`;
    return [lightFile, { path: `${darkPath}.png`, theme: 'dark', picture }];
  });
}
