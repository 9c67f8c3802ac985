/*
 * Describes the pictures of the home tab and of the exercise history and statistics, in one table
 * for each of three folders. Nearly all entries come straight from the shared glyph styles; the
 * icons that sit on a goal's ring go through a local function that ties their background to the
 * colour of the ring. Pictures that look the same in the light and the dark theme are wrapped to
 * say so.
 */
import type { Color } from '../colors';
import { headerButton, icon } from '../glyphStyles';
import { drawing, glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

/**
 * Returns the icon at the start of a goal's ring. Its background has the colour of the ring, so that it is also visible
 * on an empty ring.
 */
const createRingStartIcon = (name: string, ringColor: Color, iconColor: Color): Picture =>
  glyph(name, { size: 20, visibleSize: 13, color: iconColor, background: { color: ringColor } });

/**
 * Some keys differ from what is drawn: icon_delete is a back arrow, icon_home_expand_more points
 * up and icon_home_expand_less points down. Of the four stress faces only the high one has the
 * accent colour, which sets it apart from the other levels. The colours passed for the ring icons
 * must match those of the rings themselves, or the icon would show as a patch on its ring.
 */
export const home: PictureFolder = {
  folder: 'home',
  pictures: {
    icon_delete: headerButton('ms:arrow_back'),
    icon_home_add: headerButton('ms:add'),
    icon_scan: icon('ms:qr_code_scanner'),
    icon_home_ota_close: icon('ms:close'),
    icon_adjust_date: icon('ms:edit_calendar'),
    icon_calendar: icon('ms:calendar_month'),
    icon_home_expand_more: inBothThemes(
      glyph('ms:keyboard_arrow_up', { size: 38, glyphSize: 30, color: 'neutral' }),
    ),
    icon_home_expand_less: inBothThemes(
      glyph('ms:keyboard_arrow_down', { size: 38, glyphSize: 30, color: 'neutral' }),
    ),

    icon_home_card_run: inBothThemes(icon('ms:directions_run', 'white')),
    icon_home_card_bloodOxy: icon('ms:spo2'),
    icon_home_card_stress_relax: icon('ms:sentiment_very_satisfied'),
    icon_home_card_stress_normal: icon('ms:sentiment_satisfied'),
    icon_home_card_stress_medium: icon('ms:sentiment_neutral'),
    icon_home_card_stress_high: icon('ms:sentiment_stressed', 'accent'),
    icon_home_card_heartRate: icon('ms:ecg_heart'),
    icon_home_card_sleep: icon('ms:bedtime', 'onInverse'),
    icon_female_health: icon('ms:menstrual_health'),
    icon_vitality_score: icon('ms:bolt'),
    icon_train_load: icon('ms:cardio_load'),
    icon_common_error: icon('ms:info', 'secondary'),
    icon_common_index: inBothThemes(
      glyph('ms:arrow_drop_up-fill', { size: 20, visibleSize: 16, color: 'neutral' }),
    ),
    i_accessibility_new: inBothThemes(icon('ms:accessibility_new', 'neutral')),
    icon_home_sleep_empty: drawing('emptySleep', 120),
    icon_home_static_more_new: icon('ms:more_horiz'),

    icon_home_everyday_steps: icon('ms:steps'),
    icon_home_everyday_kl: createRingStartIcon('ms:local_fire_department-fill', 'accent', 'onAccent'),
    icon_home_everyday_sportTime: createRingStartIcon('ms:directions_run', 'exerciseRing', 'onInverse'),
    icon_home_everyday_stand: createRingStartIcon('ms:accessibility_new-fill', 'standRing', 'onInverse'),

    target_statistic_steps_new: icon('ms:footprint'),
    target_statistic_calendar_new: icon('ms:calendar_today'),
    target_statistic_calories_new: icon('ms:local_fire_department'),
    target_statistic_exercise_new: icon('ms:timer'),
    target_statistic_stand_new: icon('ms:accessibility_new'),
  },
};

/**
 * The folder is nested under homenew, not under the home folder of the table above. Unlike the
 * statistics icons below, these are not marked as shared by both themes.
 */
export const exerciseHistory: PictureFolder = {
  folder: 'homenew/exerciseHistory',
  pictures: {
    icon_home_up_arrow: icon('ms:keyboard_arrow_up'),
    icon_home_down_arrow: icon('ms:keyboard_arrow_down'),
    icon_home_statis_flag: icon('ms:bar_chart'),
  },
};

/**
 * One neutral colour serves both themes here, so a change of colour has to stay readable on a
 * light and on a dark background.
 */
export const exerciseStatics: PictureFolder = {
  folder: 'homenew/exerciseStatics',
  pictures: {
    icon_home_staEx_time: inBothThemes(icon('ms:timer', 'neutral')),
    icon_home_staEx_cal: inBothThemes(icon('ms:local_fire_department', 'neutral')),
    icon_home_staEx_count: inBothThemes(icon('ms:tag', 'neutral')),
  },
};
