/*
 * Defines a back arrow that shares one file between the themes, and calendar chevrons that follow
 * the theme.
 */
import { glyph, inBothThemes, type PictureFolder } from '../picture';

/**
 * The grid of 24 leaves 4 points free on each side.
 */
const arrow = { size: 32, glyphSize: 24 };

export const common: PictureFolder = {
  folder: 'Common',
  pictures: {
    common_Arrow_black_new: inBothThemes(
      glyph('ms:arrow_back', {
        size: 50,
        glyphSize: 24,
        color: 'white',
        background: { color: '#0000007F', size: 40 },
      }),
    ),
    icon_home_calendar_previous: glyph('ms:chevron_left', arrow),
    icon_home_calendar_next: glyph('ms:chevron_right', arrow),
    icon_home_calendar_next_grey: glyph('ms:chevron_right', { ...arrow, color: 'disabled' }),
  },
};
