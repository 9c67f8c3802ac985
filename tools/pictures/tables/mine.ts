/*
 * Describes the pictures of the profile, feedback and health connection screens as a single table.
 * Plain list icons use the shared style, while larger tiles and badges spell out their canvas,
 * glyph size and background.
 */
import { icon } from '../glyphStyles';
import { drawing, glyph, inBothThemes, type PictureFolder } from '../picture';

/**
 * Pictures wrapped for both themes use fixed colours such as white, gray or a hex value; those
 * with theme colours such as card, row or secondary are left unwrapped. Keep to that split when
 * adding one. The tiles for health services share a canvas of 88 and a corner radius of 20, so
 * that they match side by side. The four figures name their dark files by hand because those names
 * follow another pattern: firstViewBoy_new pairs with i_home_boy_def_dark.
 */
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
    icon_expand_more: icon('ms:chevron_right', 'secondary'),
    icon_upload_log: glyph('ms:cloud_upload', { size: 74, glyphSize: 64 }),
    icon_user_icon: glyph('ms:person-fill', {
      size: 88,
      glyphSize: 56,
      color: 'secondary',
      background: { color: 'row' },
    }),
    icon_mine_apple_health: inBothThemes(
      glyph('ms:favorite-fill', {
        size: 88,
        visibleSize: 44,
        color: '#FF2D55',
        background: { color: '#FFFFFF', cornerRadius: 20 },
      }),
    ),
    icon_mine_googleFit_health: glyph('ms:health_metrics', {
      size: 88,
      glyphSize: 52,
      background: { color: 'card', cornerRadius: 20 },
    }),
    icon_mine_strava: inBothThemes(
      glyph('si:strava', {
        size: 88,
        visibleSize: 50,
        color: 'white',
        background: { color: '#FC4C02', cornerRadius: 20 },
      }),
    ),

    firstViewBoy_select_new: { ...drawing('boyChosen', 144), darkFile: 'mine/i_home_boy_select_dark' },
    firstViewBoy_new: { ...drawing('boy', 144), darkFile: 'mine/i_home_boy_def_dark' },
    firstViewGril_select_new: { ...drawing('girlChosen', 144), darkFile: 'mine/i_home_girl_select_dark' },
    firstViewGirl_new: { ...drawing('girl', 144), darkFile: 'mine/i_home_girl_def_dark' },

    i_user_feedback_pic_add: glyph('ms:add_photo_alternate', {
      size: 88,
      glyphSize: 32,
      color: 'secondary',
      background: { color: 'row', cornerRadius: 12 },
    }),
    i_user_feedback_right: icon('ms:chevron_right', 'secondary'),
    i_user_feedback_ok: inBothThemes(
      glyph('ms:check', { size: 74, glyphSize: 48, color: 'white', background: { color: '#FB471F' } }),
    ),
    i_user_feedback_error: icon('ms:info', 'secondary'),
    i_user_feedback_down: icon('ms:keyboard_arrow_down'),
    i_user_feedback_up: icon('ms:keyboard_arrow_up'),
    i_user_feedback_delete: inBothThemes(
      glyph('ms:close', { size: 20, glyphSize: 14, color: 'white', background: { color: '#5E5E62' } }),
    ),
    i_user_feedback_select: inBothThemes(icon('ms:check_circle-fill', '#FB471F')),
    i_user_feedback_unselect: inBothThemes(icon('ms:radio_button_unchecked', 'gray')),
  },
};
