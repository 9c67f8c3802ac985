import { drawing, glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

/** Returns a picture of a watch face with 410 × 502 pixels, like the screen of the first watch model. */
const face = (name: string): Picture => inBothThemes(drawing(name, 410 / 3, 502 / 3));
/**
 * Returns a picture of a text style for custom watch faces, at its size on the preview. It is white and transparent, so
 * that the preview can tint it.
 */
const text = (name: string, width: number, height: number): Picture =>
  inBothThemes(drawing(name, width, height));
const swatch = (name: string): Picture => inBothThemes(drawing(name, 33));
const position = (name: string): Picture => drawing(name, 36, 40);
const roundPosition = (name: string): Picture => drawing(name, 42, 40);

/** Pictures of the watch models and of watch faces. */
export const deviceFaces: PictureFolder = {
  folder: 'device',
  pictures: {
    icon_default_watch: inBothThemes(drawing('squareWatch', 110, 135)),
    icon_kesto_watch: inBothThemes(drawing('roundWatch', 110)),
    icon_device_dial_watch: inBothThemes(drawing('squareWatchFrame', 165, 187)),
    icon_device_dial_watch2: inBothThemes(drawing('roundWatchFrame', 192)),
    icon_device_dail_watch_one: face('faceActivity'),
    icon_device_dail_watch_two: face('faceWidgets'),
    icon_device_dail_watch_three: face('faceType'),
    icon_device_dail_watch_four: face('faceSquare'),
    icon_device_dail_empty_icon: face('faceEmpty'),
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

    dialCustom_style1: text('textStyle1', 66, 119),
    dialCustom_style2: text('textStyle2', 62, 140),
    dialCustom_style3: text('textStyle3', 110, 33),
    dialCustom_style4: text('textStyle4', 101, 59),
    dialCustom_style5: text('textStyle5', 72, 50),
    dialCustom_select_style1: text('textStyle1Selected', 66, 119),
    dialCustom_select_style2: text('textStyle2Selected', 62, 140),
    dialCustom_select_style3: text('textStyle3Selected', 110, 33),
    dialCustom_select_style4: text('textStyle4Selected', 101, 59),
    dialCustom_select_style5: text('textStyle5Selected', 72, 50),
    dialCustom2_style1: text('roundTextStyle1', 72, 123),
    dialCustom2_style2: text('roundTextStyle2', 56, 114),
    dialCustom2_style3: text('roundTextStyle3', 123, 47),
    dialCustom2_style4: text('roundTextStyle4', 123, 70),
    dialCustom2_select_style1: text('roundTextStyle1Selected', 72, 123),
    dialCustom2_select_style2: text('roundTextStyle2Selected', 56, 114),
    dialCustom2_select_style3: text('roundTextStyle3Selected', 123, 47),
    dialCustom2_select_style4: text('roundTextStyle4Selected', 123, 70),

    icon_custom_pix_color: swatch('swatchPalette'),
    icon_custom_gray: swatch('swatchGray'),
    icon_custom_white: swatch('swatchWhite'),
    icon_custom_black: swatch('swatchBlack'),
    icon_custom_orange: swatch('swatchOrange'),
    icon_custom_blue: swatch('swatchBlue'),
    icon_custom_red: swatch('swatchRed'),
    icon_colorBar_dottedLine: drawing('dottedRing', 40),
    icon_hsvColor_add: glyph('ms:add', { size: 24 }),
    icon_device_dail_custom_dial_add: drawing('addTile', 85, 104),
    icon_device_dail_custom_dial_add2: drawing('roundAddTile', 104),

    dial_recommend_normal: position('recommend'),
    dial_recommend_highlight: position('recommendHighlight'),
    dial_center_normal: position('center'),
    dial_center_highlight: position('centerHighlight'),
    dial_center_normal2: roundPosition('roundCenter'),
    dial_center_highlight2: roundPosition('roundCenterHighlight'),
    dial_centerBottom_normal: position('centerBottom'),
    dial_centerBottom_highlight: position('centerBottomHighlight'),
    dial_centerBottom_normal2: roundPosition('roundCenterBottom'),
    dial_centerBottom_highlight2: roundPosition('roundCenterBottomHighlight'),
    dial_centerTop_normal: position('centerTop'),
    dial_centerTop_highlight: position('centerTopHighlight'),
    dial_centerTop_normal2: roundPosition('roundCenterTop'),
    dial_centerTop_highlight2: roundPosition('roundCenterTopHighlight'),
    dial_leftCenter_normal: position('leftCenter'),
    dial_leftCenter_highlight: position('leftCenterHighlight'),
    dial_leftCenter_normal2: roundPosition('roundLeftCenter'),
    dial_leftCenter_highlight2: roundPosition('roundLeftCenterHighlight'),
    dial_rightCenter_normal: position('rightCenter'),
    dial_rightCenter_highlight: position('rightCenterHighlight'),
    dial_rightCenter_normal2: roundPosition('roundRightCenter'),
    dial_rightCenter_highlight2: roundPosition('roundRightCenterHighlight'),
    dial_leftBottom_normal: position('leftBottom'),
    dial_leftBottom_hgihlight: position('leftBottomHighlight'),
    rightTop_normal: position('rightTop'),
    rightTop_hightlight: position('rightTopHighlight'),
    rightBottom_normal: position('rightBottom'),
    rightBottom_highlight: position('rightBottomHighlight'),
  },
};
