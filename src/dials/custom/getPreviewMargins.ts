/*
 * Works out where the time stands in the editor's preview. The style and position indexes select
 * an entry of the style table, whose position is then sorted into a horizontal and a vertical
 * alignment. Both axes go through the same calculation, which turns the free space into a margin.
 */
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { getDisplayStyle } from '../faces/WatchFrame';
import { CustomDialPositionStyle as Position } from './CustomDialPositionStyle';
import { getTimeStyles } from './styleTables';

/** Minimum margins between the time and the edges of the preview, by watch model. */
const MIN_MARGINS = {
  first: { left: 8, top: 8 },
  second: { left: 0.12462962962962963 * 182, top: 0.10679012345679013 * 182 },
};

/**
 * A position that is in neither horizontal list, such as `left_bottom_position` or
 * `default_position`, stays at the left margin. The vertical lists work the same way with the top.
 */
const HORIZONTALLY_CENTERED: readonly Position[] = [
  Position.center_top_position,
  Position.center_position,
  Position.center_bottom_position,
];
const RIGHT_ALIGNED: readonly Position[] = [
  Position.right_top_position,
  Position.right_center_position,
  Position.right_bottom_position,
];
const VERTICALLY_CENTERED: readonly Position[] = [
  Position.left_center_position,
  Position.center_position,
  Position.right_center_position,
];
const BOTTOM_ALIGNED: readonly Position[] = [
  Position.left_bottom_position,
  Position.center_bottom_position,
  Position.right_bottom_position,
];

/** Returns the left and top margin of the time in the editor's preview. */
export function getPreviewMargins(pid: string, styleIndex: number, positionIndex: number) {
  const { width, height } = getDisplayStyle(pid);
  const minMargins = isSecondWatchModel(pid) ? MIN_MARGINS.second : MIN_MARGINS.first;
  const timeStyle = getTimeStyles(pid)[styleIndex];
  // The index counts within the style's own positions, so 1 is the centre in style 0 but
  // `left_center_position` in style 4. An unknown index falls back to the default position, at the
  // top left.
  const position = timeStyle?.sendPosition[positionIndex]?.index ?? Position.default_position;
  const freeSpace = {
    horizontal: width - (timeStyle?.showWidth ?? 0),
    vertical: height - (timeStyle?.showHeight ?? 0),
  };
  return {
    leftMargin: getMargin(
      freeSpace.horizontal,
      minMargins.left,
      HORIZONTALLY_CENTERED.includes(position),
      RIGHT_ALIGNED.includes(position),
    ),
    topMargin: getMargin(
      freeSpace.vertical,
      minMargins.top,
      VERTICALLY_CENTERED.includes(position),
      BOTTOM_ALIGNED.includes(position),
    ),
  };
}

/**
 * With 78 free and a minimum of 8, the margin is 39 when centred, 70 at the end and 8 otherwise.
 */
function getMargin(freeSpace: number, minMargin: number, isCentered: boolean, isAtEnd: boolean): number {
  if (isCentered) return freeSpace / 2;
  return isAtEnd ? freeSpace - minMargin : minMargin;
}
