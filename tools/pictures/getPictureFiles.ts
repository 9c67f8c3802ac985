import type { Theme } from './colors';
import type { Picture, PictureFolder } from './picture';
import { tables } from './tables';

export interface PictureFile {
  /** Below res/image, as in "home/icon_delete_dark.png". */
  path: string;
  theme: Theme;
  picture: Picture;
}

export function getPictureFiles(): PictureFile[] {
  return tables.flatMap(getFilesOfFolder);
}

function getFilesOfFolder({ folder, pictures }: PictureFolder): PictureFile[] {
  return Object.entries(pictures).flatMap(([name, picture]) => {
    const light: PictureFile = { path: `${folder}/${name}.png`, theme: 'light', picture };
    if (picture.darkFile === null) return [light];
    const dark = picture.darkFile ?? `${folder}/${name}_dark`;
    return [light, { path: `${dark}.png`, theme: 'dark', picture }];
  });
}
