import type { ImageTheme } from '../../app/theme/imageTheme';
import { isSecondModel } from '../faces/faceRecords';
import { CustomDialPositionStyle as At } from './CustomDialPositionStyle';

/** As the theme calls the pictures of the places that both models offer, and of those that only the first has. */
const SHARED = {
  [At.left_center_position]: 'LeftCenter',
  [At.center_top_position]: 'CenterTop',
  [At.center_position]: 'Center',
  [At.center_bottom_position]: 'CenterBottom',
  [At.right_center_position]: 'RightCenter',
} as const;
const CORNERS = {
  [At.left_bottom_position]: 'LeftBottom',
  [At.right_top_position]: 'RightTop',
  [At.right_bottom_position]: 'RightBottom',
} as const;

/** How a place for the time is drawn. */
export function positionPicture(pid: string, place: At, isSelected: boolean, images: ImageTheme) {
  const look = isSelected ? 'HighLight' : 'Normal';
  if (place in SHARED) {
    const name = SHARED[place as keyof typeof SHARED];
    return images[`deviceDialWatch${name}${look}Icon${isSecondModel(pid) ? '2' : ''}`];
  }
  if (place in CORNERS) return images[`deviceDialWatch${CORNERS[place as keyof typeof CORNERS]}${look}Icon`];
  return isSelected
    ? images.deviceDialWatchRecommendHighlightIcon
    : images.deviceDialWatchRecommendNormalIcon;
}
