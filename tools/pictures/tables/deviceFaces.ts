/*
 * Declares the pictures of the `device` folder as data. Nothing is drawn while this module loads:
 * `drawing` and `glyph` only return a size and an `svg` function, which looks up the artwork when
 * it is called with a theme. The small functions at the top fix the size for a group of pictures
 * and decide whether both themes share one file. The keys are file names, so renaming one renames
 * its PNG. The drawing names are plain strings, so the compiler doesn't notice a misspelt one; it
 * only matters once `svg` runs.
 */
import { drawing, glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

/** Returns a picture of a watch face with 410 × 502 pixels, like the screen of the first watch model. */
const createFacePicture = (name: string): Picture => inBothThemes(drawing(name, 410 / 3, 502 / 3));
/**
 * Returns a picture of a text style for custom watch faces, at its size on the preview. It is white and transparent, so
 * that the preview can tint it.
 */
const createTextPicture = (name: string, width: number, height: number): Picture =>
  inBothThemes(drawing(name, width, height));
/**
 * The height defaults to the width, so a swatch is a square of 33 points. The shared file means
 * that its drawing should not depend on the theme it receives: there is no second file in which a
 * dark version could appear. In the image list of the dark theme, a picture without a dark file
 * falls back to the path of the light one.
 */
const createSwatchPicture = (name: string): Picture => inBothThemes(drawing(name, 33));
/**
 * Not wrapped in `inBothThemes`, so `darkFile` stays unset and the default name applies:
 * `dial_center_normal` gets `dial_center_normal_dark` for the dark theme. The highlighted state is
 * a drawing of its own and not an option, so a new position needs two entries. Both come from this
 * function and therefore have the same size, which lets one replace the other without moving the
 * layout around it.
 */
const createPositionPicture = (name: string): Picture => drawing(name, 36, 40);
/**
 * The counterpart for the round watch is 6 points wider but equally high, and it also has a file
 * per theme. Its keys end in 2, because the plain key is already taken by the other shape:
 * `dial_centerTop_normal` draws `centerTop`, and `dial_centerTop_normal2` draws `roundCenterTop`.
 * Only the centre and the middle of the four sides exist in this form; the corners and `recommend`
 * have no round version.
 */
const createRoundPositionPicture = (name: string): Picture => drawing(name, 42, 40);

/** Pictures of the watch models and of watch faces. */
export const deviceFaces: PictureFolder = {
  folder: 'device',
  pictures: {
    icon_default_watch: inBothThemes(drawing('squareWatch', 110, 135)),
    icon_kesto_watch: inBothThemes(drawing('roundWatch', 110)),
    icon_device_dial_watch: inBothThemes(drawing('squareWatchFrame', 165, 187)),
    icon_device_dial_watch2: inBothThemes(drawing('roundWatchFrame', 192)),
    icon_device_dail_watch_one: createFacePicture('faceActivity'),
    icon_device_dail_watch_two: createFacePicture('faceWidgets'),
    icon_device_dail_watch_three: createFacePicture('faceType'),
    icon_device_dail_watch_four: createFacePicture('faceSquare'),
    icon_device_dail_empty_icon: createFacePicture('faceEmpty'),
    icon_device_dail_current_select: glyph('ms:check', {
      size: 30,
      glyphSize: 20,
      color: 'white',
      background: { color: 'accent' },
    }),
    icon_device_dail_image_close: glyph('ms:close', {
      size: 20,
      glyphSize: 14,
      color: 'inverse',
      background: { color: 'foreground' },
    }),
    quick_card_empty_new: inBothThemes(drawing('emptyQuickCard', 74)),
    icon_quick_card_more: inBothThemes(glyph('ms:drag_handle', { size: 24, color: 'neutral' })),

    dialCustom_style1: createTextPicture('textStyle1', 66, 119),
    dialCustom_style2: createTextPicture('textStyle2', 62, 140),
    dialCustom_style3: createTextPicture('textStyle3', 110, 33),
    dialCustom_style4: createTextPicture('textStyle4', 101, 59),
    dialCustom_style5: createTextPicture('textStyle5', 72, 50),
    dialCustom_select_style1: createTextPicture('textStyle1Selected', 66, 119),
    dialCustom_select_style2: createTextPicture('textStyle2Selected', 62, 140),
    dialCustom_select_style3: createTextPicture('textStyle3Selected', 110, 33),
    dialCustom_select_style4: createTextPicture('textStyle4Selected', 101, 59),
    dialCustom_select_style5: createTextPicture('textStyle5Selected', 72, 50),
    dialCustom2_style1: createTextPicture('roundTextStyle1', 72, 123),
    dialCustom2_style2: createTextPicture('roundTextStyle2', 56, 114),
    dialCustom2_style3: createTextPicture('roundTextStyle3', 123, 47),
    dialCustom2_style4: createTextPicture('roundTextStyle4', 123, 70),
    dialCustom2_select_style1: createTextPicture('roundTextStyle1Selected', 72, 123),
    dialCustom2_select_style2: createTextPicture('roundTextStyle2Selected', 56, 114),
    dialCustom2_select_style3: createTextPicture('roundTextStyle3Selected', 123, 47),
    dialCustom2_select_style4: createTextPicture('roundTextStyle4Selected', 123, 70),

    icon_custom_pix_color: createSwatchPicture('swatchPalette'),
    icon_custom_gray: createSwatchPicture('swatchGray'),
    icon_custom_white: createSwatchPicture('swatchWhite'),
    icon_custom_black: createSwatchPicture('swatchBlack'),
    icon_custom_orange: createSwatchPicture('swatchOrange'),
    icon_custom_blue: createSwatchPicture('swatchBlue'),
    icon_custom_red: createSwatchPicture('swatchRed'),
    icon_colorBar_dottedLine: drawing('dottedRing', 40),
    icon_hsvColor_add: glyph('ms:add', { size: 24 }),
    icon_device_dail_custom_dial_add: drawing('addTile', 85, 104),
    icon_device_dail_custom_dial_add2: drawing('roundAddTile', 104),

    dial_recommend_normal: createPositionPicture('recommend'),
    dial_recommend_highlight: createPositionPicture('recommendHighlight'),
    dial_center_normal: createPositionPicture('center'),
    dial_center_highlight: createPositionPicture('centerHighlight'),
    dial_center_normal2: createRoundPositionPicture('roundCenter'),
    dial_center_highlight2: createRoundPositionPicture('roundCenterHighlight'),
    dial_centerBottom_normal: createPositionPicture('centerBottom'),
    dial_centerBottom_highlight: createPositionPicture('centerBottomHighlight'),
    dial_centerBottom_normal2: createRoundPositionPicture('roundCenterBottom'),
    dial_centerBottom_highlight2: createRoundPositionPicture('roundCenterBottomHighlight'),
    dial_centerTop_normal: createPositionPicture('centerTop'),
    dial_centerTop_highlight: createPositionPicture('centerTopHighlight'),
    dial_centerTop_normal2: createRoundPositionPicture('roundCenterTop'),
    dial_centerTop_highlight2: createRoundPositionPicture('roundCenterTopHighlight'),
    dial_leftCenter_normal: createPositionPicture('leftCenter'),
    dial_leftCenter_highlight: createPositionPicture('leftCenterHighlight'),
    dial_leftCenter_normal2: createRoundPositionPicture('roundLeftCenter'),
    dial_leftCenter_highlight2: createRoundPositionPicture('roundLeftCenterHighlight'),
    dial_rightCenter_normal: createPositionPicture('rightCenter'),
    dial_rightCenter_highlight: createPositionPicture('rightCenterHighlight'),
    dial_rightCenter_normal2: createRoundPositionPicture('roundRightCenter'),
    dial_rightCenter_highlight2: createRoundPositionPicture('roundRightCenterHighlight'),
    dial_leftBottom_normal: createPositionPicture('leftBottom'),
    dial_leftBottom_hgihlight: createPositionPicture('leftBottomHighlight'),
    rightTop_normal: createPositionPicture('rightTop'),
    rightTop_hightlight: createPositionPicture('rightTopHighlight'),
    rightBottom_normal: createPositionPicture('rightBottom'),
    rightBottom_highlight: createPositionPicture('rightBottomHighlight'),
  },
};
