export { WatchType } from '../cloud/watchType';

/**
 * Types of records and settings on the watch, with their hexadecimal IDs. Events and the cloud use decimal IDs, so
 * compare the numbers, not the strings.
 */
export const SportFunctionType = {
  default_value: 'ffff',
  heart_rate: '0053',
  blood_pressure: '0054',
  blood_oxygen: '0055',
  count_step: '0056',
  motion_mode: '0057',
  sleep_data: '0058',
  physiological_cycle: '0059',
  watch_shutter: '005a',
  find_phone: '005b',
  battery_status: '005c',
  find_watch: '005d',
  motion_target: '005e',
  time_format: '005f',
  sedentary_remind: '0060',
  water_remind: '0061',
  wrist_lift_bright_screen: '0062',
  alarm_clock: '0063',
  call_remind: '0064',
  message_remind: '0065',
  weather: '0066',
  watch_stress: '009d',
  resting_heart_rate: '00da',
  vitality_score: '0155',
} as const;

/** Keys of the health monitoring settings, and the types of workouts that the phone can share with the watch. */
export const HealthFuctionType = {
  heart_rate_detect: 'heartRateDetect',
  oxygen_detect: 'oxygenDetect',
  sport_detect: 'sportDetect',
  pressure_detect: 'pressureDetect',
  blood_pressure_detect: 'bloodpressureDetect',
  outdoor_walk: 'outdoorWalk',
  indoor_run: 'indoorRun',
  outdoor_run: 'outdoorRun',
  outdoor_mountaineer: 'mountaineer',
  outdoor_ride: 'outdoorRide',
  indoor_ride: 'indoorRide',
  hiking: 'hiking',
} as const;

/** Types of all-day monitoring and reminders, in the order of the list in the app. */
export const HealthMonitorType = {
  heartRate: 0,
  bloodOxygen: 1,
  preessureDetection: 2,
  waterRemind: 3,
  sedentaryRemind: 4,
} as const;
export type HealthMonitorType = (typeof HealthMonitorType)[keyof typeof HealthMonitorType];

/** Names of the app and the watches, and keys of the watch settings. */
export const WatchSettings = {
  app_name: 'QIV Watch',
  health_connect: 'Health Connect',
  watch_name: 'QIV Watch Kesto_',
  watch_name_2: 'Watch Kesto 2_',
  common_sports: 'common_sports',
  notice_remind: 'notice_remind',
  alarm_clock: 'alarm_clock',
  quick_reply: 'quick_reply',
  task_reminders: 'task_reminders',
  health_monitor: 'health_monitor',
  setting_more: 'setting_more',
  quick_card: 'quick_card',
  user_guide: 'user_guide',
  device_update: 'device_update',
  about_device: 'about_device',
  recover_set: 'recover_set',
  top_contacts: 'top_contacts',
  incall_remind: 'incall_remind',
  world_clock: 'world_clock',
  disturb_mode: 'disturbMode',
  find_device: 'find_device',
  bright_screen: 'brightScreen',
  workout_detect: 'workout_detect',
  sedentary_remind: 'sedentary',
  water_remind: 'waterRemind',
  call_switch: 'callSwitch',
  time_format: 'timeFormat',
  motion_target: 'motionTarget',
  watch_camera: 'watch_camera',
} as const;

/** Names of the events in `appEvents`. */
export const DeviceEvents = {
  notify_r2_event: 'NotifyR2DataEvent',
  send_auth_event: 'SendAuthEvent',
  auth_result_event: 'AuthResultEvent',
  sync_time_event: 'SyncTimeEvent',
  device_base_event: 'DeviceBaseEvent',
  bluetooth_event: 'BlueToothEvent',
  epo_event: 'EpoEvent',
  sport_heart_value: 'sportHeartValue',
  scan_event: 'ScanEvent',
  connect_event: 'ConnectEvent',
  update_event: 'UpdateEvent',
  dial_event: 'DialEvent',
  photo_event: 'PhotoEvent',
  phone_event: 'PhoneEvent',
  login_event: 'LoginEvent',
  heartRate_event: 'HeartRateEvent',
  umpush_event: 'UmpushEvent',
  bindDevice_progress_event: 'BindDeviceProgressEvent',
  extend_event: 'ExtendEvent',
  location_event: 'LocationEvent',
  sport_link_data_event: 'SportLinkDataEvent',
} as const;

/**
 * Keys of the two notification switches, and the package names of the Android apps whose notifications the watch can
 * show.
 */
export const NoticeNames = {
  totaltoggle: 'totalToggle',
  screenonoff: 'screenOnOff',
  watchmanager: 'com.velmor.qiv.watch',
  sms: 'sms',
  whatsapp: 'com.whatsapp',
  snapchat: 'com.snapchat.android',
  whatsapp_business: 'com.whatsapp.w4b',
  truecaller: 'com.truecaller',
  telegram: 'org.telegram.messenger',
  messenger: 'com.facebook.orca',
  imo: 'com.imo.android.imoim',
  callapp: 'com.callapp.contacts',
  livetalk: 'com.bingo.livetalk',
  facebook: 'com.facebook.katana',
  instagram: 'com.instagram.android',
  tictok: 'com.ss.android.ugc.trill',
  line: 'jp.naver.line.android',
  discord: 'com.discord',
  x: 'com.twitter.android',
  skype: 'com.skype.raider',
  google_voice: 'com.google.android.apps.googlevoice',
  google_mail: 'com.google.android.gm',
  outlook: 'com.microsoft.office.outlook',
} as const;

/** Product IDs of the two watch models. They may be strings or numbers, so convert them before comparing. */
export const WatchAppearanceType = {
  square1: '2195045234',
  square2: '888612945',
} as const;
