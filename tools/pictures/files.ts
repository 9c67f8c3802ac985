/*
 * Expands the picture tables into a flat list of PNG paths, each with its theme and picture.
 */
import type { Picture, PictureFolder } from './picture';
import { tables } from './tables';
import type { Theme } from './tones';

export interface PictureFile {
  /** Below res/image, as in "home/icon_delete_dark.png". */
  path: string;
  theme: Theme;
  picture: Picture;
}

export function pictureFiles(): PictureFile[] {
  return tables.flatMap(filesOf);
}

function filesOf({ folder, pictures }: PictureFolder): PictureFile[] {
  return Object.entries(pictures).flatMap(([name, picture]) => {
    const light: PictureFile = { path: `${folder}/${name}.png`, theme: 'light', picture };
    if (picture.darkFile === null) return [light];
    // A null darkFile gives no dark entry, and undefined adds "_dark" to the light name. A given
    // path replaces the folder as well.
    const dark = picture.darkFile ?? `${folder}/${name}_dark`;
    return [light, { path: `${dark}.png`, theme: 'dark', picture }];
  });
}
