import { icon } from '../glyphStyles';
import { drawing, glyph, inBothThemes, type PictureFolder } from '../picture';

/** Pictures for the device tab, the watch's settings, health monitoring and firmware updates. */
export const deviceSettings: PictureFolder = {
  folder: 'device',
  pictures: {
    icon_device_common_sports: icon('ms:directions_run'),
    icon_device_health_monitor: icon('ms:monitor_heart'),
    icon_device_contact: icon('ms:contacts'),
    icon_device_setting_quickcard: icon('ms:widgets'),
    icon_device_notice_remind: icon('ms:notifications'),
    icon_device_incall_remind: icon('ms:phone_in_talk'),
    icon_device_world_clock: icon('ms:globe_clock'),
    icon_device_alarm_clock: icon('ms:alarm'),
    icon_device_task_reminders: icon('ms:checklist'),
    icon_device_setting_more: icon('ms:more_horiz'),
    icon_device_use_guide: icon('ms:menu_book'),
    icon_device_update: icon('ms:watch_arrow_down'),
    icon_device_about_device: icon('ms:info'),
    icon_device_recover_set: icon('ms:restart_alt'),
    icon_device_shortcut_card: inBothThemes(icon('ms:widgets', 'neutral')),
    icon_device_unbind_device: inBothThemes(icon('ms:link_off', '#D71921')),
    icon_device_disconnected_right: inBothThemes(icon('ms:chevron_right', 'neutral')),
    icon_device_connect: glyph('mdi:circle', { size: 10, visibleSize: 10, color: 'accent' }),
    icon_device_disconnect: glyph('mdi:circle', { size: 10, visibleSize: 10, color: 'muted' }),

    icon_device_more_find_device: icon('ms:watch_vibration'),
    icon_device_more_disturb_mode: icon('ms:do_not_disturb_on'),
    icon_device_more_bright_screen: icon('ms:watch_wake'),
    icon_workout_detect_light: {
      ...icon('ms:fitness_tracker'),
      darkFile: 'device/icon_workout_detect_dark',
    },
    icon_find_device_preview: inBothThemes(icon('ms:visibility', 'neutral')),
    icon_device_find_bg: drawing('findWatch', 320),
    icon_find_no_device: drawing('emptyWatches', 160),

    icon_device_pressure_detection: icon('ms:stress_management'),
    icon_device_blood_oxy: icon('ms:spo2'),
    icon_device_heart_rate: icon('ms:ecg_heart'),
    icon_device_water_remind: icon('ms:water_full'),
    icon_device_sedentary_remind: icon('ms:airline_seat_recline_normal'),

    icon_device_noclock: {
      ...drawing('emptyAlarms', 74),
      darkFile: 'device/i_device_alarm_no_clock_dark',
    },
    icon_device_world_clock_no_clock: drawing('emptyWorldClocks', 74),
    icon_device_task_no_clock: drawing('emptyTasks', 74),
    icon_device_alarm_add: icon('ms:alarm_add', 'onAccent'),
    icon_device_alarm_delete: icon('ms:delete', 'onAccent'),

    icon_ota_update: icon('ms:upgrade', 'onAccent'),
    icon_device_log: icon('ms:list_alt'),
    icon_device_warning: icon('ms:warning'),
  },
};
