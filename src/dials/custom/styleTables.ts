/*
 * Holds the styles in which each watch model can show the time. The compact rows are converted
 * once, when the module is loaded, into the two exported tables, and `getTimeStyles` picks one of
 * them by model. The positions are fixed pixels of the watch, while most thumbnail sizes are
 * fractions of the phone's window width. Both lists of a style are built from the same
 * `positions`, which keeps them equal in length and order.
 */
import { isSecondWatchModel } from '../../device/isSecondWatchModel';
import { WINDOW_WIDTH } from '../../platform/windowSize';
import { CustomDialPositionStyle } from './CustomDialPositionStyle';

/** A position of the time, in pixels of the watch's display. */
export interface SendPosition {
  sendPositionX: number;
  sendPositionY: number;
  /**
   * Names the alignment that belongs to the coordinates. The preview uses this instead of the
   * coordinates to place the time.
   */
  index: CustomDialPositionStyle;
}

/** Size and position of the time on small previews. */
export interface Thumbnail {
  /**
   * These are sizes on the phone's screen, unlike the coordinates in `SendPosition`.
   */
  width: number;
  height: number;
  marinTop: number;
  marginLeft: number;
}

/** A style of the time. Its index in the table is the ID that the watch uses. */
export interface CustomDialTextStyle {
  /** Size of the icon in the list of styles. */
  width: number;
  height: number;
  /** Size of the time in the editor's preview. */
  showWidth: number;
  showHeight: number;
  /**
   * The user's choice is stored as an index into this list, so reordering the entries would move
   * the time in designs that are already stored.
   */
  sendPosition: SendPosition[];
  /** One thumbnail for each entry of `sendPosition`, in the same order. */
  outThumbnail: Thumbnail[];
}

/**
 * The form in which the tables below are written. It names positions by their enumeration key, so
 * a misspelled one doesn't compile.
 */
interface TimeStyleRow extends Pick<CustomDialTextStyle, 'width' | 'height' | 'showWidth' | 'showHeight'> {
  /**
   * The order here becomes the order of both `sendPosition` and `outThumbnail`.
   */
  positions: [x: number, y: number, position: keyof typeof CustomDialPositionStyle][];
  /** If `top` or `left` is a single number, it applies to all positions. */
  thumbnail: { width: number; height: number; top: number | number[]; left: number | number[] };
}

/**
 * Expands a row into one send position and one thumbnail for each of its positions. The four sizes
 * are copied unchanged.
 */
function toTimeStyle({ positions, thumbnail, ...sizes }: TimeStyleRow): CustomDialTextStyle {
  const { width, height, top, left } = thumbnail;
  // A single number is repeated for each index. In a list, a missing entry counts as 0, so a list
  // that is too short puts the remaining thumbnails at the edge instead of failing.
  const getValueAt = (values: number | number[], index: number) =>
    typeof values === 'number' ? values : (values[index] ?? 0);
  return {
    ...sizes,
    sendPosition: positions.map(([sendPositionX, sendPositionY, position]) => ({
      sendPositionX,
      sendPositionY,
      index: CustomDialPositionStyle[position],
    })),
    outThumbnail: positions.map((_, index) => ({
      width,
      height,
      marinTop: getValueAt(top, index),
      marginLeft: getValueAt(left, index),
    })),
  };
}

/**
 * Base sizes for the thumbnails, which must be set before the tables that use them. With a window
 * 400 wide, a tile is 84 by 102.8, and a thumbnail of `0.45 * TILE_WIDTH` is 37.8 wide.
 */
const TILE_WIDTH = 0.21 * WINDOW_WIDTH;
const TILE_HEIGHT = 0.257 * WINDOW_WIDTH;

/**
 * Plain numbers such as `top: 8` stay the same on every phone, while the products grow with the
 * window. The last style is the only one with corners. Its thumbnails are listed like its
 * positions, a column at a time: three tops from top to bottom, repeated for each of the three
 * lefts.
 */
const FIRST_MODEL_STYLES: TimeStyleRow[] = [
  {
    width: 33,
    height: 60,
    showWidth: 66,
    showHeight: 119,
    positions: [
      [32, 76, 'left_center_position'],
      [114, 76, 'center_position'],
      [194, 76, 'right_center_position'],
    ],
    thumbnail: {
      width: 0.45 * TILE_WIDTH,
      height: 0.68 * TILE_HEIGHT,
      top: 8,
      left: [5, 0.275 * TILE_WIDTH, 0.5 * TILE_WIDTH],
    },
  },
  {
    width: 35,
    height: 80,
    showWidth: 62,
    showHeight: 140,
    positions: [
      [32, 16, 'left_center_position'],
      [114, 16, 'center_position'],
      [194, 16, 'right_center_position'],
    ],
    thumbnail: {
      width: 0.45 * TILE_WIDTH,
      height: 0.8 * TILE_HEIGHT,
      top: 8,
      left: [5, 0.275 * TILE_WIDTH, 0.5 * TILE_WIDTH],
    },
  },
  {
    width: 64,
    height: 20,
    showWidth: 110,
    showHeight: 33,
    positions: [
      [48, 26, 'center_top_position'],
      [48, 186, 'center_position'],
      [48, 346, 'center_bottom_position'],
    ],
    thumbnail: {
      width: 0.76 * TILE_WIDTH,
      height: 0.19 * TILE_HEIGHT,
      top: [8, 0.4 * TILE_HEIGHT, 0.7 * TILE_HEIGHT],
      left: 0.12 * TILE_WIDTH,
    },
  },
  {
    width: 60,
    height: 35,
    showWidth: 101,
    showHeight: 59,
    positions: [
      [48, 38, 'center_top_position'],
      [48, 160, 'center_position'],
      [48, 280, 'center_bottom_position'],
    ],
    thumbnail: {
      width: 0.7 * TILE_WIDTH,
      height: 0.34 * TILE_HEIGHT,
      top: [8, 0.33 * TILE_HEIGHT, 0.6 * TILE_HEIGHT],
      left: 0.15 * TILE_WIDTH,
    },
  },
  {
    width: 45,
    height: 32,
    showWidth: 72,
    showHeight: 50,
    positions: [
      [40, 28, 'default_position'],
      [40, 176, 'left_center_position'],
      [40, 324, 'left_bottom_position'],
      [96, 28, 'center_top_position'],
      [96, 176, 'center_position'],
      [96, 324, 'center_bottom_position'],
      [152, 28, 'right_top_position'],
      [152, 176, 'right_center_position'],
      [152, 324, 'right_bottom_position'],
    ],
    thumbnail: {
      width: 0.5 * TILE_WIDTH,
      height: 0.285 * TILE_HEIGHT,
      top: [
        8,
        0.35 * TILE_HEIGHT,
        0.6 * TILE_HEIGHT,
        8,
        0.35 * TILE_HEIGHT,
        0.6 * TILE_HEIGHT,
        8,
        0.35 * TILE_HEIGHT,
        0.6 * TILE_HEIGHT,
      ],
      left: [
        5,
        5,
        5,
        0.25 * TILE_WIDTH,
        0.25 * TILE_WIDTH,
        0.25 * TILE_WIDTH,
        0.45 * TILE_WIDTH,
        0.45 * TILE_WIDTH,
        0.45 * TILE_WIDTH,
      ],
    },
  },
];

/**
 * This model has four styles and no corners, so index 4 is valid only for the first model.
 * Thumbnails are 0.85 times the size of those in the same row of the first table. Some left
 * margins are fractions of the window instead of a tile: `0.275 * 0.29 * WINDOW_WIDTH` is 31.9
 * with a window 400 wide.
 */
const SECOND_MODEL_STYLES: TimeStyleRow[] = [
  {
    width: 33,
    height: 60,
    showWidth: 71.8575,
    showHeight: 122.54666666666667,
    positions: [
      [56, 77, 'left_center_position'],
      [141, 77, 'center_position'],
      [226, 77, 'right_center_position'],
    ],
    thumbnail: {
      width: 0.85 * 0.45 * TILE_WIDTH,
      height: 0.85 * 0.68 * TILE_HEIGHT,
      top: 12,
      left: [10, 0.275 * 0.29 * WINDOW_WIDTH, 0.42 * 0.29 * WINDOW_WIDTH],
    },
  },
  {
    width: 35,
    height: 80,
    showWidth: 56.23583333333333,
    showHeight: 114.19416666666666,
    positions: [
      [56, 87, 'left_center_position'],
      [161, 87, 'center_position'],
      [266, 87, 'right_center_position'],
    ],
    thumbnail: {
      width: 0.85 * 0.45 * TILE_WIDTH,
      height: 0.85 * 0.8 * TILE_HEIGHT,
      top: 8,
      left: [14, 0.275 * 0.29 * WINDOW_WIDTH, 0.42 * 0.27 * WINDOW_WIDTH],
    },
  },
  {
    width: 64,
    height: 20,
    showWidth: 123.41333333333333,
    showHeight: 46.865,
    positions: [
      [77, 48, 'center_top_position'],
      [77, 173, 'center_position'],
      [77, 298, 'center_bottom_position'],
    ],
    thumbnail: {
      width: 0.85 * 0.76 * TILE_WIDTH,
      height: 0.85 * 0.19 * TILE_HEIGHT,
      top: [10, 0.4 * TILE_HEIGHT, 0.62 * TILE_HEIGHT],
      left: 0.23 * TILE_WIDTH,
    },
  },
  {
    width: 60,
    height: 35,
    showWidth: 123.41333333333333,
    showHeight: 70.44916666666667,
    positions: [
      [77, 48, 'center_top_position'],
      [75, 143, 'center_position'],
      [77, 238, 'center_bottom_position'],
    ],
    thumbnail: {
      width: 0.85 * 0.7 * TILE_WIDTH,
      height: 0.85 * 0.34 * TILE_HEIGHT,
      top: [8, 0.33 * TILE_HEIGHT, 0.52 * TILE_HEIGHT],
      left: 0.25 * TILE_WIDTH,
    },
  },
];

/**
 * The conversion keeps the order of the rows. A new style therefore belongs at the end, because
 * inserting one earlier would change the IDs of those after it.
 */
export const customDefaultStyleList: readonly CustomDialTextStyle[] = FIRST_MODEL_STYLES.map(toTimeStyle);
export const customDefaultStyleListSecond: readonly CustomDialTextStyle[] =
  SECOND_MODEL_STYLES.map(toTimeStyle);

/** Returns the styles that a watch model supports. */
export function getTimeStyles(pid: string | number): readonly CustomDialTextStyle[] {
  // Both tables are shared by all callers, not copied. A style index is meaningful only together
  // with the model, as the same index has other positions in the other table.
  return isSecondWatchModel(pid) ? customDefaultStyleListSecond : customDefaultStyleList;
}
