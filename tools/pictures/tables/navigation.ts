import { icon } from '../looks';
import { glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

const tab = (name: string): Picture => glyph(name, { size: 30, glyph: 28, colour: 'tabPlain' });
const shownTab = (name: string): Picture => glyph(`${name}-fill`, { size: 30, glyph: 28, colour: 'accent' });

export const navigationAndTabs: PictureFolder = {
  folder: 'navandtab',
  pictures: {
    navTab_home_new: tab('ms:home'),
    navTab_home_new_select: shownTab('ms:home'),
    navTab_sport_new: tab('ms:directions_run'),
    navTab_sport_new_select: shownTab('ms:directions_run'),
    navTab_device_new: tab('ms:watch'),
    navTab_device_new_select: shownTab('ms:watch'),
    navTab_mine_new: tab('ms:person'),
    navTab_mine_new_select: shownTab('ms:person'),
  },
};

/** Both themes have always shared these two, whatever their names say. */
export const setting: PictureFolder = {
  folder: 'setting',
  pictures: {
    icon_setting_selechecked_dark: inBothThemes(
      glyph('ms:check_circle-fill', { size: 16, fit: 16, colour: '#FB471F' }),
    ),
    icon_setting_seledefault_dark: inBothThemes(
      glyph('ms:radio_button_unchecked', { size: 16, fit: 16, colour: 'grey' }),
    ),
  },
};

export const login: PictureFolder = {
  folder: 'login',
  pictures: {
    icon_login_show_psd: inBothThemes(icon('ms:visibility', 'middle')),
    icon_login_hidden_psd: inBothThemes(icon('ms:visibility_off', 'middle')),
    icon_google_logo: { ...icon('si:google'), darkFile: 'dark/login/icon_google_logo' },
    icon_apple_logo: inBothThemes(icon('si:apple')),
  },
};
