import type { ImageTheme } from '../../app/theme/imageTheme';
import { isSecondModel } from '../faces/faceRecords';
import { CustomDialPositionStyle as At } from './CustomDialPositionStyle';

/** As the theme calls the pictures of the places that both models offer, and of those that only the first has. */
const SHARED_ICON_NAMES = {
  [At.left_center_position]: 'LeftCenter',
  [At.center_top_position]: 'CenterTop',
  [At.center_position]: 'Center',
  [At.center_bottom_position]: 'CenterBottom',
  [At.right_center_position]: 'RightCenter',
} as const;
const CORNER_ICON_NAMES = {
  [At.left_bottom_position]: 'LeftBottom',
  [At.right_top_position]: 'RightTop',
  [At.right_bottom_position]: 'RightBottom',
} as const;

/** How a place for the time is drawn. */
export function getPositionIcon(pid: string, position: At, isSelected: boolean, images: ImageTheme) {
  const iconState = isSelected ? 'HighLight' : 'Normal';
  if (position in SHARED_ICON_NAMES) {
    const name = SHARED_ICON_NAMES[position as keyof typeof SHARED_ICON_NAMES];
    return images[`deviceDialWatch${name}${iconState}Icon${isSecondModel(pid) ? '2' : ''}`];
  }
  if (position in CORNER_ICON_NAMES)
    return images[
      `deviceDialWatch${CORNER_ICON_NAMES[position as keyof typeof CORNER_ICON_NAMES]}${iconState}Icon`
    ];
  return isSelected
    ? images.deviceDialWatchRecommendHighlightIcon
    : images.deviceDialWatchRecommendNormalIcon;
}
