/*
 * Places the time on the editor's preview by measuring the room that the time leaves across and
 * down. The chosen place decides for each direction whether that room is halved, or whether an
 * inset is kept at the start or the end.
 */
import { isSecondModel } from '../faces/faceRecords';
import { displayOf } from '../faces/WatchFrame';
import { CustomDialPositionStyle as At } from './CustomDialPositionStyle';
import { stylesOf } from './styleTables';

/** From the edges of the display, as large as it is shown. */
const INSETS = {
  first: { left: 8, top: 8 },
  second: { left: 0.12462962962962963 * 182, top: 0.10679012345679013 * 182 },
};

/**
 * Places missing from both lists of a direction keep the inset at its start. `default_position` is
 * in none of the four, so it stands at the top left.
 */
const CENTRED_ACROSS: readonly At[] = [At.center_top_position, At.center_position, At.center_bottom_position];
const AT_THE_RIGHT: readonly At[] = [
  At.right_top_position,
  At.right_center_position,
  At.right_bottom_position,
];
const CENTRED_DOWN: readonly At[] = [At.left_center_position, At.center_position, At.right_center_position];
const AT_THE_BOTTOM: readonly At[] = [
  At.left_bottom_position,
  At.center_bottom_position,
  At.right_bottom_position,
];

/** Where the time stands on the editor's preview, in one of the places that its style offers. */
export function previewMargins(pid: string, styleIndex: number, positionIndex: number) {
  const { width, height } = displayOf(pid);
  const inset = isSecondModel(pid) ? INSETS.second : INSETS.first;
  const style = stylesOf(pid)[styleIndex];
  const place = style?.sendPosition[positionIndex]?.index ?? At.default_position;
  // Without a matching style the time counts as having no size, and the room is the whole display.
  const room = { across: width - (style?.showWidth ?? 0), down: height - (style?.showHeight ?? 0) };
  return {
    leftMargin: along(room.across, inset.left, CENTRED_ACROSS.includes(place), AT_THE_RIGHT.includes(place)),
    topMargin: along(room.down, inset.top, CENTRED_DOWN.includes(place), AT_THE_BOTTOM.includes(place)),
  };
}

/**
 * A room of 120 with an inset of 8 gives 60 in the centre, 112 at the end and 8 at the start.
 */
function along(room: number, inset: number, isCentred: boolean, isAtTheEnd: boolean): number {
  if (isCentred) return room / 2;
  return isAtTheEnd ? room - inset : inset;
}
