import type { ImageTheme } from '../../app/theme/imageTheme';
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { CustomDialPositionStyle as Position } from './CustomDialPositionStyle';

/**
 * Parts of the icons' names in the theme. `SHARED_ICON_NAMES` are for positions that both watch models have. Only the
 * first model has the corners.
 */
const SHARED_ICON_NAMES = {
  [Position.left_center_position]: 'LeftCenter',
  [Position.center_top_position]: 'CenterTop',
  [Position.center_position]: 'Center',
  [Position.center_bottom_position]: 'CenterBottom',
  [Position.right_center_position]: 'RightCenter',
} as const;
const CORNER_ICON_NAMES = {
  [Position.left_bottom_position]: 'LeftBottom',
  [Position.right_top_position]: 'RightTop',
  [Position.right_bottom_position]: 'RightBottom',
} as const;

/** Returns the icon for a position of the time. */
export function getPositionIcon(pid: string, position: Position, isSelected: boolean, images: ImageTheme) {
  const iconState = isSelected ? 'HighLight' : 'Normal';
  if (position in SHARED_ICON_NAMES) {
    const iconName = SHARED_ICON_NAMES[position as keyof typeof SHARED_ICON_NAMES];
    return images[`deviceDialWatch${iconName}${iconState}Icon${isSecondWatchModel(pid) ? '2' : ''}`];
  }
  if (position in CORNER_ICON_NAMES)
    return images[
      `deviceDialWatch${CORNER_ICON_NAMES[position as keyof typeof CORNER_ICON_NAMES]}${iconState}Icon`
    ];
  return isSelected
    ? images.deviceDialWatchRecommendHighlightIcon
    : images.deviceDialWatchRecommendNormalIcon;
}
