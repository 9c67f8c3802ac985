/*
 * Describes the icons of the bottom tabs, two selection marks and the login icons, each group in a
 * table for its own folder.
 */
import { icon } from '../glyphStyles';
import { glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

const createTabIcon = (name: string): Picture =>
  glyph(name, { size: 30, glyphSize: 28, color: 'inactiveTab' });
/**
 * Derives the filled glyph from the plain name, so ms:home becomes ms:home-fill. Pass the name
 * without the suffix, and only one that has a filled form. The sizes equal those of the inactive
 * icon, so that a tab does not jump when selected.
 */
const createSelectedTabIcon = (name: string): Picture =>
  glyph(`${name}-fill`, { size: 30, glyphSize: 28, color: 'accent' });

/**
 * Both entries of a tab take the same glyph name; change them together.
 */
export const navigationAndTabs: PictureFolder = {
  folder: 'navandtab',
  pictures: {
    navTab_home_new: createTabIcon('ms:home'),
    navTab_home_new_select: createSelectedTabIcon('ms:home'),
    navTab_sport_new: createTabIcon('ms:directions_run'),
    navTab_sport_new_select: createSelectedTabIcon('ms:directions_run'),
    navTab_device_new: createTabIcon('ms:watch'),
    navTab_device_new_select: createSelectedTabIcon('ms:watch'),
    navTab_mine_new: createTabIcon('ms:person'),
    navTab_mine_new_select: createSelectedTabIcon('ms:person'),
  },
};

/** Both themes use these two pictures, although their names end in "dark". */
export const setting: PictureFolder = {
  folder: 'setting',
  pictures: {
    icon_setting_selechecked_dark: inBothThemes(
      glyph('ms:check_circle-fill', { size: 16, visibleSize: 16, color: '#FB471F' }),
    ),
    icon_setting_seledefault_dark: inBothThemes(
      glyph('ms:radio_button_unchecked', { size: 16, visibleSize: 16, color: 'gray' }),
    ),
  },
};

/**
 * The dark Google logo has the same file name as the light one but lies under dark/login, hence
 * the full path.
 */
export const login: PictureFolder = {
  folder: 'login',
  pictures: {
    icon_login_show_psd: inBothThemes(icon('ms:visibility', 'neutral')),
    icon_login_hidden_psd: inBothThemes(icon('ms:visibility_off', 'neutral')),
    icon_google_logo: { ...icon('si:google'), darkFile: 'dark/login/icon_google_logo' },
    icon_apple_logo: inBothThemes(icon('si:apple')),
  },
};
