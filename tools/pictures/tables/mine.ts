import { icon } from '../looks';
import { drawing, glyph, inBothThemes, type PictureFolder } from '../picture';

export const mine: PictureFolder = {
  folder: 'mine',
  pictures: {
    icon_mine_target_new: icon('ms:target', 'onAccent'),
    icon_mine_log_upload_new: icon('ms:upload_file'),
    icon_mine_faq: icon('ms:help'),
    icon_mine_permission: icon('ms:shield_person'),
    icon_mine_check_new: icon('ms:sync'),
    icon_mine_feedback: icon('ms:rate_review'),
    icon_mine_contact_us_new: icon('ms:support_agent'),
    icon_mine_jurisdiction: icon('ms:shield_toggle'),
    icon_setting_new: icon('ms:settings'),
    icon_expand_more: icon('ms:chevron_right', 'soft'),
    icon_upload_log: glyph('ms:cloud_upload', { size: 74, glyph: 64 }),
    icon_user_icon: glyph('ms:person-fill', {
      size: 88,
      glyph: 56,
      colour: 'soft',
      plate: { colour: 'row' },
    }),
    icon_mine_apple_health: inBothThemes(
      glyph('ms:favorite-fill', {
        size: 88,
        fit: 44,
        colour: '#FF2D55',
        plate: { colour: '#FFFFFF', corner: 20 },
      }),
    ),
    icon_mine_googleFit_health: glyph('ms:health_metrics', {
      size: 88,
      glyph: 52,
      plate: { colour: 'card', corner: 20 },
    }),
    icon_mine_strava: inBothThemes(
      glyph('si:strava', { size: 88, fit: 50, colour: 'white', plate: { colour: '#FC4C02', corner: 20 } }),
    ),

    firstViewBoy_select_new: { ...drawing('boyChosen', 144), darkFile: 'mine/i_home_boy_select_dark' },
    firstViewBoy_new: { ...drawing('boy', 144), darkFile: 'mine/i_home_boy_def_dark' },
    firstViewGril_select_new: { ...drawing('girlChosen', 144), darkFile: 'mine/i_home_girl_select_dark' },
    firstViewGirl_new: { ...drawing('girl', 144), darkFile: 'mine/i_home_girl_def_dark' },

    i_user_feedback_pic_add: glyph('ms:add_photo_alternate', {
      size: 88,
      glyph: 32,
      colour: 'soft',
      plate: { colour: 'row', corner: 12 },
    }),
    i_user_feedback_right: icon('ms:chevron_right', 'soft'),
    i_user_feedback_ok: inBothThemes(
      glyph('ms:check', { size: 74, glyph: 48, colour: 'white', plate: { colour: '#FB471F' } }),
    ),
    i_user_feedback_error: icon('ms:info', 'soft'),
    i_user_feedback_down: icon('ms:keyboard_arrow_down'),
    i_user_feedback_up: icon('ms:keyboard_arrow_up'),
    i_user_feedback_delete: inBothThemes(
      glyph('ms:close', { size: 20, glyph: 14, colour: 'white', plate: { colour: '#5E5E62' } }),
    ),
    i_user_feedback_select: inBothThemes(icon('ms:check_circle-fill', '#FB471F')),
    i_user_feedback_unselect: inBothThemes(icon('ms:radio_button_unchecked', 'grey')),
  },
};
