/*
 * Gives each picture of the dark look a name that other modules can import. A picture comes from
 * one of three places: the sports module, a file required here, or the shared set in
 * platform/images, which is passed on under the same name. Names declared or listed here take
 * precedence over the star export, so they would silently hide a sports picture of the same name.
 * A name can't be both declared and in the list at the end, so a shared picture that gets its own
 * dark file has to leave that list.
 */
import type { ImageSourcePropType as Picture } from 'react-native';

/** The pictures of the dark look. The `exerciseTop` pairs have changed places. */

export * from './imageThemeDarkSports';

// Common
export const i_home_calendar_previous: Picture = require('../../../res/image/Common/icon_home_calendar_previous_dark.png');
/**
 * Metro reads these paths when it bundles the app, so each has to be a literal string and can't be
 * put together at run time. They are relative to this folder: the three steps up lead from
 * src/app/theme through src/app and src to the root, where res is.
 */
export const i_home_calendar_next: Picture = require('../../../res/image/Common/icon_home_calendar_next_dark.png');
/**
 * The grey arrow is a file of its own, not a tint of the one above. In this section, only next has
 * a grey version; previous has none.
 */
export const i_home_calendar_next_grey: Picture = require('../../../res/image/Common/icon_home_calendar_next_grey_dark.png');

// device
export const i_quick_reply: Picture = require('../../../res/image/device/icon_quick_reply_dark.png');
/**
 * Here the suffix _dark is part of the exported name, not only of the file name. The next two are
 * the same, so importing code has to write the suffix for these three and for no other name in
 * this file.
 */
export const i_delete_56_pixel_dark: Picture = require('../../../res/image/device/icon_delete_56_pixel_dark.png');
/**
 * The call to require returns any, so the annotation is what gives the export its type. It doesn't
 * check that the file is a picture.
 */
export const i_quick_reply_empty_dark: Picture = require('../../../res/image/device/icon_quick_reply_empty_dark.png');
export const i_quick_reply_add_dark: Picture = require('../../../res/image/device/icon_quick_reply_add_dark.png');
/**
 * The file name mentions sports and not navigation, so search by path to find this picture in the
 * folder.
 */
export const i_nav_more: Picture = require('../../../res/image/device/icon_sports_more_new_dark.png');
/**
 * This file is marked as dark by its folder and not by a suffix, like the Google logo for the
 * login further down. Despite the file name, it is independent of i_login_logo, which comes from
 * the shared list: changing this path leaves that one as it is.
 */
export const i_nav_logo: Picture = require('../../../res/image/dark/device/icon_login_logo.png');
/**
 * This icon and i_search_no_result have files here, while i_tab_search and i_dial_search come from
 * the shared list. A new look for searching therefore has to touch both places.
 */
export const i_input_search: Picture = require('../../../res/image/device/icon_input_search_dark.png');
export const i_search_no_result: Picture = require('../../../res/image/device/icon_search_no_result_dark.png');
export const i_contact_item_pic: Picture = require('../../../res/image/device/icon_contact_item_pic_dark.png');
export const i_confirm: Picture = require('../../../res/image/device/icon_confirm_dark.png');
/**
 * Both confirm pictures have a dark file. The similar pair i_delete_contact and
 * i_delete_contact_def is shared with the light look instead.
 */
export const i_confirm_def: Picture = require('../../../res/image/device/icon_confirm_def_dark.png');
/**
 * Only this half of the pair has a dark file. i_device_clock_select is in the shared list, so a
 * change to that one shows in both looks.
 */
export const i_device_clock_default: Picture = require('../../../res/image/device/icon_device_clock_default_dark.png');
export const i_tab_add: Picture = require('../../../res/image/device/icon_tab_add_dark.png');
export const i_sports_item: Picture = require('../../../res/image/device/icon_sports_item_dark.png');
export const i_sports_item_del: Picture = require('../../../res/image/device/icon_sports_item_del_dark.png');
export const i_sports_item_add: Picture = require('../../../res/image/device/icon_sports_item_add_dark.png');
export const i_about_logo: Picture = require('../../../res/image/device/icon_about_logo_dark.png');
export const i_contact_empty: Picture = require('../../../res/image/device/icon_contact_empty_dark.png');
export const i_device_warning: Picture = require('../../../res/image/device/icon_device_warning_dark.png');
export const i_device_log: Picture = require('../../../res/image/device/icon_device_log_dark.png');
export const i_ota_update: Picture = require('../../../res/image/device/icon_ota_update_dark.png');
export const i_device_more_find_device: Picture = require('../../../res/image/device/icon_device_more_find_device_dark.png');
export const i_device_more_disturb_mode: Picture = require('../../../res/image/device/icon_device_more_disturb_mode_dark.png');
export const i_device_more_bright_screen: Picture = require('../../../res/image/device/icon_device_more_bright_screen_dark.png');
/**
 * Unlike the files of the three pictures above, this one has no device_more in its name, so a
 * search for that part doesn't find it.
 */
export const i_device_more_workout_detect: Picture = require('../../../res/image/device/icon_workout_detect_dark.png');
export const i_device_monitored_setting: Picture = require('../../../res/image/device/icon_device_monitored_setting_dark.png');
/**
 * This file name begins with i_, those of the two similar pictures below with icon_. A path can't
 * be derived from the exported name by a fixed rule, so copy it from the folder.
 */
export const i_device_alarm_no_clock: Picture = require('../../../res/image/device/i_device_alarm_no_clock_dark.png');
export const i_device_world_clock_no_clock: Picture = require('../../../res/image/device/icon_device_world_clock_no_clock_dark.png');
export const i_device_task_no_clock: Picture = require('../../../res/image/device/icon_device_task_no_clock_dark.png');
export const i_device_alarm_add: Picture = require('../../../res/image/device/icon_device_alarm_add_dark.png');
export const i_device_alarm_delete: Picture = require('../../../res/image/device/icon_device_alarm_delete_dark.png');
/**
 * Of the notify pictures, only this one and the next two are required here. The logos of the apps,
 * such as i_device_notify_gmail, are in the shared list and look the same in both themes.
 */
export const i_device_notify_watch_manager: Picture = require('../../../res/image/device/icon_watch_manager_new_dark.png');
export const i_device_notify_msg_more: Picture = require('../../../res/image/device/icon_msg_more_dark.png');
export const i_device_notify_sms: Picture = require('../../../res/image/device/smsnew_dark.png');
export const i_device_pressure_detection: Picture = require('../../../res/image/device/icon_device_pressure_detection_dark.png');
export const i_device_blood_oxy: Picture = require('../../../res/image/device/icon_device_blood_oxy_dark.png');
export const i_device_heart_rate: Picture = require('../../../res/image/device/icon_device_heart_rate_dark.png');
export const i_device_water_remind: Picture = require('../../../res/image/device/icon_device_water_remind_dark.png');
export const i_device_sedentary_remind: Picture = require('../../../res/image/device/icon_device_sedentary_remind_dark.png');
/**
 * From here on, the exported names say dail, while many of the files say dial. Importing code
 * depends on the first and Metro on the second, so a search has to cover both spellings.
 */
export const i_device_dail_current_select: Picture = require('../../../res/image/device/icon_device_dail_current_select_dark.png');
/**
 * The name says circle and the path says colorBar. Other code knows only the name, so the file can
 * be exchanged here without touching that code.
 */
export const i_device_circle_dottedLine: Picture = require('../../../res/image/device/icon_colorBar_dottedLine_dark.png');
export const i_device_color_add: Picture = require('../../../res/image/device/icon_hsvColor_add_dark.png');
/**
 * The pictures from here to leftCenter come in pairs of normal and highlight. The centre and the
 * middle of each side have a second pair that ends in 2; recommend and the three corners have only
 * one. That makes 5 * 4 + 4 * 2 = 28 pictures. This block has none for leftTop, so code that maps
 * positions to pictures can't assume that every corner has one.
 */
export const i_device_dail_recommend_normal: Picture = require('../../../res/image/device/dial_recommend_normal_dark.png');
export const i_device_dail_recommend_highlight: Picture = require('../../../res/image/device/dial_recommend_highlight_dark.png');
export const i_device_dail_center_normal: Picture = require('../../../res/image/device/dial_center_normal_dark.png');
/**
 * The 2 comes after the state, so the partner of normal2 is highlight2 and not the plain
 * highlight.
 */
export const i_device_dail_center_normal2: Picture = require('../../../res/image/device/dial_center_normal2_dark.png');
export const i_device_dail_center_highlight: Picture = require('../../../res/image/device/dial_center_highlight_dark.png');
export const i_device_dail_center_highlight2: Picture = require('../../../res/image/device/dial_center_highlight2_dark.png');
export const i_device_dail_centerBottom_normal: Picture = require('../../../res/image/device/dial_centerBottom_normal_dark.png');
export const i_device_dail_centerBottom_normal2: Picture = require('../../../res/image/device/dial_centerBottom_normal2_dark.png');
export const i_device_dail_centerBottom_highlight: Picture = require('../../../res/image/device/dial_centerBottom_highlight_dark.png');
export const i_device_dail_centerBottom_highlight2: Picture = require('../../../res/image/device/dial_centerBottom_highlight2_dark.png');
export const i_device_dail_leftBottom_normal: Picture = require('../../../res/image/device/dial_leftBottom_normal_dark.png');
/**
 * The path repeats the file's name letter for letter, as does that of rightTop_highlight below. If
 * a letter is changed here but not on disk, Metro finds no such file and the bundling fails, so
 * rename both in one step.
 */
export const i_device_dail_leftBottom_highlight: Picture = require('../../../res/image/device/dial_leftBottom_hgihlight_dark.png');
export const i_device_dail_centerTop_normal: Picture = require('../../../res/image/device/dial_centerTop_normal_dark.png');
export const i_device_dail_centerTop_normal2: Picture = require('../../../res/image/device/dial_centerTop_normal2_dark.png');
export const i_device_dail_centerTop_highlight: Picture = require('../../../res/image/device/dial_centerTop_highlight_dark.png');
export const i_device_dail_centerTop_highlight2: Picture = require('../../../res/image/device/dial_centerTop_highlight2_dark.png');
/**
 * The files for rightTop and rightBottom lack the prefix dial_ that those of the other positions
 * have.
 */
export const i_device_dail_rightTop_normal: Picture = require('../../../res/image/device/rightTop_normal_dark.png');
export const i_device_dail_rightTop_highlight: Picture = require('../../../res/image/device/rightTop_hightlight_dark.png');
export const i_device_dail_rightBottom_normal: Picture = require('../../../res/image/device/rightBottom_normal_dark.png');
export const i_device_dail_rightBottom_highlight: Picture = require('../../../res/image/device/rightBottom_highlight_dark.png');
export const i_device_dail_rightCenter_normal: Picture = require('../../../res/image/device/dial_rightCenter_normal_dark.png');
export const i_device_dail_rightCenter_normal2: Picture = require('../../../res/image/device/dial_rightCenter_normal2_dark.png');
export const i_device_dail_rightCenter_highlight: Picture = require('../../../res/image/device/dial_rightCenter_highlight_dark.png');
export const i_device_dail_rightCenter_highlight2: Picture = require('../../../res/image/device/dial_rightCenter_highlight2_dark.png');
export const i_device_dail_leftCenter_normal: Picture = require('../../../res/image/device/dial_leftCenter_normal_dark.png');
export const i_device_dail_leftCenter_normal2: Picture = require('../../../res/image/device/dial_leftCenter_normal2_dark.png');
export const i_device_dail_leftCenter_highlight: Picture = require('../../../res/image/device/dial_leftCenter_highlight_dark.png');
export const i_device_dail_leftCenter_highlight2: Picture = require('../../../res/image/device/dial_leftCenter_highlight2_dark.png');
export const i_device_dail_custom_dial_add: Picture = require('../../../res/image/device/icon_device_dail_custom_dial_add_dark.png');
export const i_device_dail_custom_dial_add2: Picture = require('../../../res/image/device/icon_device_dail_custom_dial_add2_dark.png');
export const i_device_dail_image_close: Picture = require('../../../res/image/device/icon_device_dail_image_close_dark.png');
/**
 * The word device occurs twice in the exported name but once in the file name. The same holds for
 * disconnect, update and contact below.
 */
export const i_device_device_connect: Picture = require('../../../res/image/device/icon_device_connect_dark.png');
/**
 * This is a different picture from i_device_disconnected_right, which is in the shared list and
 * doesn't change with the theme.
 */
export const i_device_device_disconnect: Picture = require('../../../res/image/device/icon_device_disconnect_dark.png');
export const i_device_common_sports: Picture = require('../../../res/image/device/icon_device_common_sports_dark.png');
export const i_device_notice_remind: Picture = require('../../../res/image/device/icon_device_notice_remind_dark.png');
/**
 * Not the same file as i_device_alarm_no_clock above. The world clock and the tasks also have two
 * pictures each, one of them with no_clock in its name.
 */
export const i_device_alarm_clock: Picture = require('../../../res/image/device/icon_device_alarm_clock_dark.png');
export const i_device_task_reminders: Picture = require('../../../res/image/device/icon_device_task_reminders_dark.png');
export const i_device_health_monitor: Picture = require('../../../res/image/device/icon_device_health_monitor_dark.png');
export const i_device_setting_more: Picture = require('../../../res/image/device/icon_device_setting_more_dark.png');
export const i_device_use_guide: Picture = require('../../../res/image/device/icon_device_use_guide_dark.png');
export const i_device_device_update: Picture = require('../../../res/image/device/icon_device_update_dark.png');
export const i_device_about_device: Picture = require('../../../res/image/device/icon_device_about_device_dark.png');
export const i_device_recover_set: Picture = require('../../../res/image/device/icon_device_recover_set_dark.png');
export const i_device_device_contact: Picture = require('../../../res/image/device/icon_device_contact_dark.png');
export const i_device_incall_remind: Picture = require('../../../res/image/device/icon_device_incall_remind_dark.png');
export const i_device_world_clock: Picture = require('../../../res/image/device/icon_device_world_clock_dark.png');
export const i_device_find_bg: Picture = require('../../../res/image/device/icon_device_find_bg_dark.png');
/**
 * i_find_device_preview isn't here but in the shared list, so it has no dark version of its own.
 */
export const i_find_no_device: Picture = require('../../../res/image/device/icon_find_no_device_dark.png');
/**
 * i_quick_card_empty and i_quick_card_more are shared with the light look; only this picture for
 * the settings has a dark file.
 */
export const i_device_setting_quickcard: Picture = require('../../../res/image/device/icon_device_setting_quickcard_dark.png');

// ExerciseMain
export const i_exercise_no_target: Picture = require('../../../res/image/ExerciseMain/icon_exercise_no_target_dark.png');
/**
 * The plain name loads the file with select in its name, and the name with _select loads the file
 * without it. For example, code that asks for i_exercise_top_run_select gets execise_top_run_new.
 * Walking, hiking and cycling are crossed in the same way. Making names and paths agree would show
 * each state with the picture of the other.
 */
export const i_exercise_top_run: Picture = require('../../../res/image/ExerciseMain/execise_top_run_select_new.png');
/**
 * The eight files of these pairs have no _dark suffix, because the dark look comes from the
 * exchange and not from separate drawings. Editing one of them for this look may therefore change
 * the light look as well.
 */
export const i_exercise_top_run_select: Picture = require('../../../res/image/ExerciseMain/execise_top_run_new.png');
export const i_exercise_top_walk: Picture = require('../../../res/image/ExerciseMain/execise_top_walk_select_new.png');
export const i_exercise_top_walk_select: Picture = require('../../../res/image/ExerciseMain/execise_top_walk_new.png');
export const i_exercise_top_hike: Picture = require('../../../res/image/ExerciseMain/execise_top_hike_select_new.png');
export const i_exercise_top_hike_select: Picture = require('../../../res/image/ExerciseMain/execise_top_hike_new.png');
export const i_exercise_top_cycling: Picture = require('../../../res/image/ExerciseMain/execise_top_cycling_select_new.png');
/**
 * Another sport in this group would need the same crossing, with the file without select under the
 * name that ends in _select.
 */
export const i_exercise_top_cycling_select: Picture = require('../../../res/image/ExerciseMain/execise_top_cycling_new.png');
export const i_exercise_setting: Picture = require('../../../res/image/ExerciseMain/icon_exercise_setting_dark.png');
export const i_exercise_targets: Picture = require('../../../res/image/ExerciseMain/icon_exercise_targets_dark.png');
export const i_exercise_outdoor: Picture = require('../../../res/image/ExerciseMain/icon_exercise_outdoor_dark.png');
export const i_exercise_indoor: Picture = require('../../../res/image/ExerciseMain/icon_exercise_indoor_dark.png');
export const i_localPoint_icon: Picture = require('../../../res/image/ExerciseMain/map_current_point_new_dark.png');
/**
 * One picture under two names: this takes over the value from the line above instead of requiring
 * the file again, so a new path there changes both. It has to stay below that line, since a
 * constant can't be read before it is initialised.
 */
export const i_home_current_point = i_localPoint_icon;
export const i_map_start_point: Picture = require('../../../res/image/ExerciseMain/icon_map_start_point_dark.png');
/**
 * In these pairs, too, the plain name loads the select file. Its partner is called _black,
 * however, and loads the unselect file, so there is no name with _select in this group.
 */
export const icon_exercise_onFoot: Picture = require('../../../res/image/ExerciseMain/exercise_onFoot_select_dark.png');
/**
 * Choose this one by state and not by colour: the path leads to the dark look's picture for the
 * unselected state, whatever the word black in the name suggests.
 */
export const icon_exercise_onFoot_black: Picture = require('../../../res/image/ExerciseMain/exercise_onFoot_unselect_dark.png');
export const icon_exercise_outdoorRun: Picture = require('../../../res/image/ExerciseMain/exercise_outdoorRun_select_dark.png');
export const icon_exercise_outdoorRun_black: Picture = require('../../../res/image/ExerciseMain/exercise_outdoorRun_unselect_dark.png');
export const icon_exercise_outdoorWalk: Picture = require('../../../res/image/ExerciseMain/exercise_outdoorWalk_select_dark.png');
export const icon_exercise_outdoorWalk_black: Picture = require('../../../res/image/ExerciseMain/exercise_outdoorWalk_unselect_dark.png');
/**
 * The files for climbing and cycling leave out the word outdoor, which those for running and
 * walking contain.
 */
export const icon_exercise_outdoorClimb: Picture = require('../../../res/image/ExerciseMain/exercise_climb_select_dark.png');
export const icon_exercise_outdoorClimb_black: Picture = require('../../../res/image/ExerciseMain/exercise_climb_unselect_dark.png');
export const icon_exercise_outdoorCycle: Picture = require('../../../res/image/ExerciseMain/exercise_cycle_select_dark.png');
export const icon_exercise_outdoorCycle_black: Picture = require('../../../res/image/ExerciseMain/exercise_cycle_unselect_dark.png');

// ExerciseMain/exerciseduration
export const i_exercise_lock: Picture = require('../../../res/image/ExerciseMain/exerciseduration/icon_exercise_lock_dark.png');
export const i_exercise_icon_unlock: Picture = require('../../../res/image/ExerciseMain/exerciseduration/icon_exercise_unlock_dark.png');
/**
 * Lock, unlock and stop have dark files, while i_exercise_pause and i_exercise_suspend are in the
 * shared list. If the buttons are redrawn, both places have to be considered.
 */
export const i_exercise_stop: Picture = require('../../../res/image/ExerciseMain/exerciseduration/icon_exercise_stop_dark.png');
export const i_exercise_duMapFlag: Picture = require('../../../res/image/ExerciseMain/exerciseduration/icon_exercise_duMapFlag_dark.png');

// home
export const i_adjust_date: Picture = require('../../../res/image/home/icon_adjust_date_dark.png');
export const i_calendar: Picture = require('../../../res/image/home/icon_calendar_dark.png');
export const i_female_health: Picture = require('../../../res/image/home/icon_female_health_dark.png');
/**
 * The name says back, but the file is called icon_delete_dark, so whoever edits that file changes
 * this picture. i_nav_backBlack is a separate export from the shared list.
 */
export const i_back: Picture = require('../../../res/image/home/icon_delete_dark.png');
/**
 * This loads the add icon of the home folder. i_device_add is another export, which both looks
 * share.
 */
export const i_nav_device_add: Picture = require('../../../res/image/home/icon_home_add_dark.png');
export const i_scan: Picture = require('../../../res/image/home/icon_scan_dark.png');
/**
 * The icons of the home cards have dark files from here to sleep. Only i_home_card_run is in the
 * shared list.
 */
export const i_home_card_bloodOxy: Picture = require('../../../res/image/home/icon_home_card_bloodOxy_dark.png');
/**
 * Stress has four pictures, one for each level from relax to high, where the other cards have a
 * single one. None of them stands for a day without a reading, so the caller has to handle that
 * case.
 */
export const i_home_card_stress_relax: Picture = require('../../../res/image/home/icon_home_card_stress_relax_dark.png');
export const i_home_card_stress_normal: Picture = require('../../../res/image/home/icon_home_card_stress_normal_dark.png');
export const i_home_card_stress_medium: Picture = require('../../../res/image/home/icon_home_card_stress_medium_dark.png');
export const i_home_card_stress_high: Picture = require('../../../res/image/home/icon_home_card_stress_high_dark.png');
export const i_home_card_heartRate: Picture = require('../../../res/image/home/icon_home_card_heartRate_dark.png');
export const i_home_card_sleep: Picture = require('../../../res/image/home/icon_home_card_sleep_dark.png');
/**
 * This is separate from the card's icon above. The other cards have no empty version here.
 */
export const i_home_sleep_empty: Picture = require('../../../res/image/home/icon_home_sleep_empty_dark.png');
export const i_home_static_more_new: Picture = require('../../../res/image/home/icon_home_static_more_new_dark.png');
/**
 * These four pictures and the target pictures below use different words: kl and sportTime here,
 * calories and exercise there.
 */
export const i_home_everyday_steps: Picture = require('../../../res/image/home/icon_home_everyday_steps_dark.png');
export const i_home_everyday_kl: Picture = require('../../../res/image/home/icon_home_everyday_kl_dark.png');
export const i_home_everyday_sportTime: Picture = require('../../../res/image/home/icon_home_everyday_sportTime_dark.png');
export const i_home_everyday_stand: Picture = require('../../../res/image/home/icon_home_everyday_stand_dark.png');
export const i_home_ota_close: Picture = require('../../../res/image/home/icon_home_ota_close_dark.png');
/**
 * The target group has a fifth picture, the calendar, which the everyday group lacks. The two
 * can't be matched by position: the second picture is the calendar here but kl there.
 */
export const i_home_target_steps: Picture = require('../../../res/image/home/target_statistic_steps_new_dark.png');
export const i_home_target_calendar: Picture = require('../../../res/image/home/target_statistic_calendar_new_dark.png');
export const i_home_target_calories: Picture = require('../../../res/image/home/target_statistic_calories_new_dark.png');
export const i_home_target_exercise: Picture = require('../../../res/image/home/target_statistic_exercise_new_dark.png');
export const i_home_target_stand: Picture = require('../../../res/image/home/target_statistic_stand_new_dark.png');
/**
 * This and the next two names begin with icon_ instead of i_. The error picture has a dark file,
 * while icon_common_index is shared with the light look.
 */
export const icon_common_error: Picture = require('../../../res/image/home/icon_common_error_dark.png');
export const icon_vitality_score: Picture = require('../../../res/image/home/icon_vitality_score_dark.png');
export const icon_train_load: Picture = require('../../../res/image/home/icon_train_load_dark.png');
/**
 * Neither a suffix nor a folder marks this file as dark, and it isn't part of an exchanged pair
 * like the exercise_top pictures. The path alone therefore doesn't tell whether the light look
 * uses the same file, so check that before editing it.
 */
export const i_accessibility_new: Picture = require('../../../res/image/home/i_accessibility_new.png');

// homenew/exerciseHistory
export const i_home_up_arrow: Picture = require('../../../res/image/homenew/exerciseHistory/icon_home_up_arrow_dark.png');
/**
 * These arrows are independent of i_home_expand_more and I_home_expand_less in the shared list.
 * Names are case-sensitive, so the second of those has to be imported with its capital I.
 */
export const i_home_down_arrow: Picture = require('../../../res/image/homenew/exerciseHistory/icon_home_down_arrow_dark.png');
export const i_home_statis_flag: Picture = require('../../../res/image/homenew/exerciseHistory/icon_home_statis_flag_dark.png');

// login
export const i_login_google: Picture = require('../../../res/image/dark/login/icon_google_logo.png');

// mine
export const i_mine_faq: Picture = require('../../../res/image/mine/icon_mine_faq_dark.png');
export const i_mine_feedback: Picture = require('../../../res/image/mine/icon_mine_feedback_dark.png');
export const i_mine_permission: Picture = require('../../../res/image/mine/icon_mine_permission_dark.png');
/**
 * Not to be confused with i_home_expand_more, which is shared: only this one has a dark file.
 */
export const i_expand_more: Picture = require('../../../res/image/mine/icon_expand_more_dark.png');
/**
 * i_mine_log_upload_new below has a similar name but a file of its own, so replacing one leaves
 * the other unchanged.
 */
export const i_upload_log: Picture = require('../../../res/image/mine/icon_upload_log_dark.png');
export const i_setting_new: Picture = require('../../../res/image/mine/icon_setting_new_dark.png');
export const i_user_icon: Picture = require('../../../res/image/mine/icon_user_icon_dark.png');
/**
 * This logo has a dark version, whereas i_mine_apple_health and i_mine_strava are the same in both
 * looks.
 */
export const i_mine_googleFit_health: Picture = require('../../../res/image/mine/icon_mine_googleFit_health_dark.png');
export const i_mine_jurisdiction: Picture = require('../../../res/image/mine/icon_mine_jurisdiction_dark.png');
export const i_mine_check_new: Picture = require('../../../res/image/mine/icon_mine_check_new_dark.png');
export const i_mine_target_new: Picture = require('../../../res/image/mine/icon_mine_target_new_dark.png');
export const i_mine_log_upload_new: Picture = require('../../../res/image/mine/icon_mine_log_upload_new_dark.png');
export const i_mine_contact_us_new: Picture = require('../../../res/image/mine/icon_mine_contact_us_new_dark.png');
/**
 * The names of these four pictures begin with i_home, but their files are in the mine folder. Each
 * of the two figures has one file for select and one for def.
 */
export const i_home_boy_select: Picture = require('../../../res/image/mine/i_home_boy_select_dark.png');
export const i_home_boy_def: Picture = require('../../../res/image/mine/i_home_boy_def_dark.png');
export const i_home_girl_select: Picture = require('../../../res/image/mine/i_home_girl_select_dark.png');
export const i_home_girl_def: Picture = require('../../../res/image/mine/i_home_girl_def_dark.png');
/**
 * The feedback pictures are divided: the five from here to up have dark files, while delete, ok,
 * select and unselect are in the shared list. A dark version of one of those four would have to be
 * declared here and taken off the list.
 */
export const i_user_feedback_pic_add: Picture = require('../../../res/image/mine/i_user_feedback_pic_add_dark.png');
export const i_user_feedback_right: Picture = require('../../../res/image/mine/i_user_feedback_right_dark.png');
export const i_user_feedback_error: Picture = require('../../../res/image/mine/i_user_feedback_error_dark.png');
export const i_user_feedback_down: Picture = require('../../../res/image/mine/i_user_feedback_down_dark.png');
export const i_user_feedback_up: Picture = require('../../../res/image/mine/i_user_feedback_up_dark.png');

// navandtab
export const i_bottom_nav_mine_select: Picture = require('../../../res/image/navandtab/navTab_mine_new_select_dark.png');
/**
 * For the tabs, names and paths agree: _select loads the file with select in its name, and
 * _default the one without it. The crossing of the exercise_top pictures must not be copied to
 * this group.
 */
export const i_bottom_nav_mine_default: Picture = require('../../../res/image/navandtab/navTab_mine_new_dark.png');
export const i_bottom_nav_home_select: Picture = require('../../../res/image/navandtab/navTab_home_new_select_dark.png');
export const i_bottom_nav_home_default: Picture = require('../../../res/image/navandtab/navTab_home_new_dark.png');
export const i_bottom_nav_sport_select: Picture = require('../../../res/image/navandtab/navTab_sport_new_select_dark.png');
export const i_bottom_nav_sport_default: Picture = require('../../../res/image/navandtab/navTab_sport_new_dark.png');
export const i_bottom_nav_device_select: Picture = require('../../../res/image/navandtab/navTab_device_new_select_dark.png');
/**
 * The tabs form four pairs in which both halves have dark files, so a further tab in the same
 * manner needs two files and two names.
 */
export const i_bottom_nav_device_default: Picture = require('../../../res/image/navandtab/navTab_device_new_dark.png');

// The same as in the light look
export {
  I_home_expand_less,
  i_delete_contact,
  i_delete_contact_def,
  i_device_add,
  i_device_clock_select,
  i_device_dail_custom_black,
  i_device_dail_custom_blue,
  i_device_dail_custom_gray,
  i_device_dail_custom_orange,
  i_device_dail_custom_pix_color,
  i_device_dail_custom_red,
  i_device_dail_custom_white,
  i_device_dail_empty_icon,
  i_device_dail_text_default_select_style1,
  i_device_dail_text_default_select_style2,
  i_device_dail_text_default_select_style3,
  i_device_dail_text_default_select_style4,
  i_device_dail_text_default_select_style5,
  i_device_dail_text_default_style1,
  i_device_dail_text_default_style2,
  i_device_dail_text_default_style3,
  i_device_dail_text_default_style4,
  i_device_dail_text_default_style5,
  i_device_dail_watch_four,
  i_device_dail_watch_one,
  i_device_dail_watch_three,
  i_device_dail_watch_two,
  i_device_dail2_text_default_select_style1,
  i_device_dail2_text_default_select_style2,
  i_device_dail2_text_default_select_style3,
  i_device_dail2_text_default_select_style4,
  i_device_dail2_text_default_style1,
  i_device_dail2_text_default_style2,
  i_device_dail2_text_default_style3,
  i_device_dail2_text_default_style4,
  i_device_dial_watch,
  i_device_dial_watch2,
  i_device_disconnected_right,
  i_device_inbox_gray_select,
  i_device_notify_apple_health,
  i_device_notify_callapp,
  i_device_notify_discord,
  i_device_notify_facebook,
  i_device_notify_gmail,
  i_device_notify_google_voice,
  i_device_notify_imo,
  i_device_notify_instagram,
  i_device_notify_line,
  i_device_notify_livetalk,
  i_device_notify_messenger,
  i_device_notify_outlook,
  i_device_notify_skype,
  i_device_notify_snapchat,
  i_device_notify_telegram,
  i_device_notify_truecaller,
  i_device_notify_whatsapp,
  i_device_notify_whatsapp_business,
  i_device_notify_x,
  i_device_phone_call,
  i_device_phone_msg,
  i_device_phone_music,
  i_device_scan,
  i_device_scan_2,
  i_device_shortcut_card,
  i_device_unbind_device,
  i_dial_search,
  i_exercise_Bg,
  i_exercise_icon_favorite,
  i_exercise_pause,
  i_exercise_suspend,
  i_find_device_preview,
  i_home_card_run,
  i_home_expand_more,
  i_home_staEx_cal,
  i_home_staEx_count,
  i_home_staEx_time,
  i_login_hidden_psd,
  i_login_logo,
  i_login_show_psd,
  i_mine_apple_health,
  i_mine_strava,
  i_nav_backBlack,
  i_quick_card_empty,
  i_quick_card_more,
  i_tab_search,
  i_unit_checked,
  i_unit_def,
  i_user_feedback_delete,
  i_user_feedback_ok,
  i_user_feedback_select,
  i_user_feedback_unselect,
  i_watch_dial_mono,
  i_watch_dial_radio,
  i_widget_activity,
  i_widget_call,
  i_widget_rate,
  i_widget_sleep,
  i_widget_weather,
  icon_common_index,
  icon_exercise_target,
  test,
} from '../../platform/images';
