import { SportTagType } from '../../../src/device/sportTypes';
import {
  amount,
  bars,
  brightCard,
  type CardContent,
  curve,
  darkCard,
  goal,
  level,
  names,
  sign,
} from '../brushes/quickCard';
import { glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';
import { signOfSport } from './sports';

/** A small sign above a number. */
const above = (name: string, text: string): CardContent[] => [sign(name, 40, 26, 24), amount(text)];
/** A small sign in the corner, above a chart. */
const corner = (name: string) => sign(name, 26, 24, 20);
/** For wide cards: a large sign, and a number beside it. */
const beside = (name: string, text: string): CardContent[] => [sign(name, 36, 40, 36), amount(text, 110, 28)];
/** Where the chart of a wide card goes. */
const END = [72, 76, 66] as const;
const LEVEL = [74, 72, 56] as const;

const STEPS = 'ms:steps';
const CALORIES = 'ms:local_fire_department-fill';
const STAND = 'ms:accessibility_new-fill';
const EXERCISE = 'ms:directions_run';
const HEART = 'ms:favorite-fill';
const OXYGEN = 'ms:spo2';
const STRESS = 'ms:stress_management';
const SLEEP = 'ms:bedtime-fill';
const SUN = 'ms:sunny-fill';
const CLOUD = 'ms:partly_cloudy_day-fill';
const RAIN = 'ms:rainy-fill';
const TIMER = 'ms:hourglass_top';
const STOPWATCH = 'ms:timer';
const BREATH = 'ms:air';
const BATTERY = 'ms:battery_horiz_075';
const RECENT = 'ms:history';
const CONTACT = 'ms:person-fill';
const KEYPAD = 'ms:dialpad';

const RECENT_APPS = ['ms:alarm', 'ms:music_note-fill', 'ms:sunny-fill'].map((name, index) =>
  sign(name, 78 + index * 30, 40, 20),
);

const HOURS = [8, 18, 12, 26, 16, 10];
const DAY = [4, 10, 18, 12, 22, 16, 8, 12, 6];
const PULSE = [8, 12, 6, 24, 2, 14, 10, 18];
const LONG_PULSE = [8, 10, 6, 22, 2, 12, 9, 14, 8, 20, 4, 12];

/** Parts of a goal in a row, each with what it is about. */
const goals = (...parts: [name: string, share: number][]): CardContent[] =>
  parts.flatMap(([name, share], index) => {
    const x = 32 + index * 48;
    return [goal(share, x, 19, 5), sign(name, x, 40, 20)];
  });

/** The hours to come. */
const forecast = (...hours: [name: string, degrees: string][]): CardContent[] =>
  hours.flatMap(([name, degrees], index) => {
    const x = 32 + index * 48;
    return [sign(name, x, 28, 28), amount(degrees, x, 58, 13)];
  });

const CARDS: Record<string, Picture> = {
  qc_today_black_rectangle_new: darkCard('wide', ...goals([STEPS, 0.8], [EXERCISE, 0.6], [STAND, 0.9])),

  qc_step_black_circle_new: darkCard('circle', goal(0.7), sign(STEPS, 40, 40, 32)),
  qc_step_black_rectangle_new: darkCard('wide', ...beside(STEPS, '8426'), bars(DAY, ...END)),
  qc_step_black_square_new: darkCard('square', ...above(STEPS, '8426')),
  qc_step_circle_new: brightCard('circle', ...above(STEPS, '8426')),
  qc_steps_black_square_new: darkCard('square', corner(STEPS), bars(HOURS)),
  qc_steps_square_new: brightCard('square', ...above(STEPS, '8426')),

  qc_heat_black_circle_new: darkCard('circle', goal(0.55), sign(CALORIES, 40, 40, 30)),
  qc_heat_circle_new: brightCard('circle', ...above(CALORIES, '326')),
  qc_kcal_black_rectangle_new: darkCard('wide', ...beside(CALORIES, '326'), bars(DAY, ...END)),
  qc_kcal_black_square_new: darkCard('square', ...above(CALORIES, '326')),
  qc_calories_black_rectangle_new: darkCard('square', corner(CALORIES), bars(HOURS)),
  qc_calories_square_new: brightCard('square', ...above(CALORIES, '326')),

  qc_stand_black_circle_new: darkCard('circle', goal(0.75), sign(STAND, 40, 40, 32)),
  qc_stand_black_square_new: darkCard('square', ...above(STAND, '9')),
  qc_stand_circle_new: brightCard('circle', ...above(STAND, '9')),
  qc_stand_square_new: brightCard('square', ...above(STAND, '9')),
  qc_times_black_rectangle_new: darkCard('wide', ...beside(STAND, '9'), bars(DAY, ...END)),
  qc_stand_black_graph_square: darkCard('square', corner(STAND), bars(HOURS)),

  qc_sport_black_circle_new: darkCard('circle', goal(0.6), sign(EXERCISE, 40, 40, 32)),
  qc_sport_circle_new: brightCard('circle', ...above(EXERCISE, '42')),
  qc_exercise_black_square_new: darkCard('square', corner(EXERCISE), bars(HOURS)),
  qc_exercise_square_new: brightCard('square', ...above(EXERCISE, '42')),
  qc_mins_black_square_new: darkCard('square', ...above(EXERCISE, '42')),
  qc_mins_black_rectangle_new: darkCard('wide', ...beside(EXERCISE, '42'), bars(DAY, ...END)),

  qc_bpm_black_circle_new: darkCard('circle', ...above(HEART, '72')),
  qc_bpm_black_rectangle_new: darkCard('wide', ...beside(HEART, '72'), curve(LONG_PULSE, ...END)),
  qc_bpm_black_square_new: darkCard('square', ...above(HEART, '72')),
  qc_heart_bpm_black_square_new: darkCard('square', corner(HEART), curve(PULSE)),
  qc_heartRate_circle_new: brightCard('square', ...above(HEART, '72')),
  qc_heartRate_circle_red_new: brightCard('circle', ...above(HEART, '72')),

  qc_co2_black_circle_new: darkCard('circle', goal(0.97), sign(OXYGEN, 40, 40, 32)),
  qc_co2_black_rectangle_new: darkCard('wide', ...beside(OXYGEN, '98'), curve(LONG_PULSE, ...END)),
  qc_oxy_black_square_new: darkCard('square', ...above(OXYGEN, '98')),
  qc_oxy_circle_new: brightCard('circle', ...above(OXYGEN, '98')),
  qc_oxy_square_new: brightCard('square', ...above(OXYGEN, '98')),
  qc_heartrate_black_square_new: darkCard('square', corner(OXYGEN), curve(PULSE)),

  qc_stress_black_circle_new: darkCard('circle', goal(0.34), sign(STRESS, 40, 40, 32)),
  qc_stress_black_rectangle_new: darkCard('wide', ...beside(STRESS, '34'), bars(DAY, ...END)),
  qc_stress_circle_new: brightCard('circle', ...above(STRESS, '34')),
  qc_Stress_black_square_new: darkCard('square', ...above(STRESS, '34')),
  qc_Stress_square_new: brightCard('square', ...above(STRESS, '34')),
  qc_medium_black_square_new: darkCard('square', sign(STRESS, 40, 32, 32), level(0.5)),

  qc_sleep_black_rectangle_new: darkCard('wide', ...beside(SLEEP, '7:32'), level(0.8, ...LEVEL)),
  qc_sleep_black_square_new: darkCard('square', ...above(SLEEP, '7:32')),
  qc_sleep_circle_new: brightCard('circle', ...above(SLEEP, '7:32')),
  qc_sleep_square_new: brightCard('square', ...above(SLEEP, '7:32')),
  qc_sleeps_black_circle_new: darkCard('circle', goal(0.9), sign(SLEEP, 40, 40, 28)),
  qc_sleeps_black_square_new: darkCard('square', corner(SLEEP), bars([24, 12, 20, 8, 16, 10])),

  qc_weather_black_circle_new: darkCard('circle', ...above(CLOUD, '21')),
  qc_weather_black_now_new: darkCard('wide', sign(SUN, 44, 40, 48), amount('21', 110, 40, 34)),
  qc_weather_black_rectangle_new: darkCard(
    'wide',
    ...beside(CLOUD, '21'),
    curve([2, 6, 12, 18, 16, 8, 4], ...END),
  ),
  qc_weather_black_square_new: darkCard('square', ...above(CLOUD, '21')),
  qc_weather_black_today_new: darkCard('wide', ...forecast([SUN, '21'], [CLOUD, '19'], [RAIN, '16'])),
  qc_weather_circle_new: brightCard('circle', ...above(CLOUD, '21')),
  qc_weather_square_new: brightCard('square', ...above(CLOUD, '21')),

  qc_timer_black_square_new: darkCard('square', ...above(TIMER, '05:00')),
  qc_timer_square_new: brightCard('square', ...above(TIMER, '05:00')),
  qc_timers_black_circle_new: darkCard('circle', goal(0.4), sign(TIMER, 40, 40, 30)),
  qc_timers_black_rectangle_new: darkCard('wide', ...beside(TIMER, '05:00'), level(0.4, ...LEVEL)),
  qc_timers_circle_new: brightCard('circle', sign(TIMER)),

  qc_breath_black_circle_new: darkCard('circle', sign(BREATH)),
  qc_breath_black_square_new: darkCard('square', sign(BREATH)),
  qc_breath_circle_new: brightCard('circle', sign(BREATH)),
  qc_breath_square_new: brightCard('square', sign(BREATH)),

  qc_stopWatch_black_circle_new: darkCard('circle', sign(STOPWATCH)),
  qc_stopWatch_black_square_new: darkCard('square', ...above(STOPWATCH, '00:00')),
  qc_stopWatch_circle_new: brightCard('circle', sign(STOPWATCH)),
  qc_stopWatch_square_new: brightCard('square', ...above(STOPWATCH, '00:00')),

  qc_bettery_black_circle_new: darkCard('circle', goal(0.75), sign(BATTERY, 40, 40, 30)),
  qc_battery_black_square_new: darkCard('square', ...above(BATTERY, '75')),
  qc_bettery_circle_new: brightCard('circle', ...above(BATTERY, '75')),
  qc_battery_square_new: brightCard('square', ...above(BATTERY, '75')),

  qc_recents_black_circle_new: darkCard('circle', sign(RECENT)),
  qc_recents_black_rectangle_new: darkCard('wide', sign(RECENT, 36, 40, 36), ...RECENT_APPS),
  qc_recents_black_square_new: darkCard('square', sign(RECENT)),
  qc_recents_circle_new: brightCard('circle', sign(RECENT)),
  qc_recents_square_new: brightCard('square', sign(RECENT)),

  qc_contacts_black_circle_new: darkCard('circle', sign(CONTACT)),
  qc_contacts_black_rectangle_new: darkCard('wide', sign(CONTACT, 36, 40, 36), names(3, 72, 60)),
  qc_contacts_black_square_new: darkCard('square', sign(CONTACT)),
  qc_contacts_circle_new: brightCard('circle', sign(CONTACT)),
  qc_contacts_square_new: brightCard('square', sign(CONTACT)),

  qc_dial_black_circle_new: darkCard('circle', sign(KEYPAD)),
  qc_dial_black_rectangle_new: darkCard(
    'wide',
    sign(KEYPAD, 44, 40, 40),
    sign('ms:call-fill', 112, 40, 38, 'mark'),
  ),
  qc_dial_black_square_new: darkCard('square', sign(KEYPAD)),
  qc_dial_circle_new: brightCard('circle', sign(KEYPAD)),
  qc_dial_square_new: brightCard('square', sign(KEYPAD)),

  qc_music_rectangle_new: brightCard(
    'wide',
    sign('ms:skip_previous-fill', 36, 40, 24),
    sign('ms:play_arrow-fill', 80, 40, 34),
    sign('ms:skip_next-fill', 124, 40, 24),
  ),
  qc_progress_black_rectangle_new: darkCard('wide', ...beside('ms:bolt-fill', '86'), level(0.86, ...LEVEL)),
  qc_periodEnds_black_rectangle_new: darkCard(
    'wide',
    ...beside('ms:menstrual_health', '12'),
    level(0.4, ...LEVEL),
  ),

  qc_common_circle_black_new: darkCard('circle'),
  qc_common_circle_new: brightCard('circle'),
  qc_common_rectangle_black_new: darkCard('wide'),
  qc_common_square_black_new: darkCard('square'),
  qc_common_square_new: brightCard('square'),
};

export const quickCards: PictureFolder = { folder: 'deviceQuickCard', pictures: CARDS };

/** The sport that a sport card shows. In front stands the sport's code on the watch. */
const SPORT_FILES = [
  '1_qc_outdoor_walk',
  '2_outdoor_run',
  '3_qc_indoor_run',
  '4_qc_mountain',
  '5_qc_outdoor_ride',
  '6_qc_rope_skipping',
  '7_qc_football',
  '8_qc_basketball',
  '9_qc_badminton',
  '10_qc_pingpong',
  '11_qc_cricket',
  '12_qc_tennis',
  '13_qc_dynamic_bicycles',
  '14_qc_rowing_machine',
  '15_qc_yoga',
  '16_qc_free_train',
  '17_qc_Sit_ups',
  '19_qc_power_train',
  '21_qc_climbing_stairs',
  '24_qc_Elliptical',
  '25_qc_indoor_walk',
  '26_qc_onFoot',
  '27_qc_Cross_country_run',
  '29_qc_ride_horse',
  '30_qc_hockey',
  '31_qc_shadow_boxing',
  '32_qc_Shuttlecock',
  '33_qc_boxing',
  '34_qc_ski',
  '35_qc_gymnastics',
  '36_qc_ice hockey',
  '37_qc_taekwondo',
  '38_qc_Strolling',
  '39_qc_track-field',
  '41_qc_karate',
  '43_qc_Cross_train',
  '44_qc_Pilates',
  '46_qc_functional_training',
  '47_qc_physical-training',
  '48_qc_archery',
  '49_qc_Flexibility',
  '51_qc_latin',
  '52_qc_street_dance',
  '54_qc_ballet',
  '56_qc_wushu',
  '57_qc_handball',
  '58_qc_baseball',
  '59_qc_bowling',
  '60_qc_Squash',
  '61_qc_Curling',
  '62_qc_Snowboarding',
  '66_qc_fish',
  '67_qc_frisbee',
  '68_qc_rugby',
  '69_qc_golf',
  '72_qc_Snow_sports',
  '73_qc_volleyball',
  '75_qc_core_train',
  '76_qc_skat',
  '77_qc_fitness_games',
  '78_qc_body_exercise',
  '83_qc_Wrestling',
  '84_qc_fencing',
  '85_qc_softball',
  '86_qc_horizontal bar',
  '87_qc_parallel-bars',
  '88_qc_roller_skating',
  '89_qc_hula',
  '90_qc_boomerang',
  '91_qc_Pickleball',
  '92_qc_HIIT',
  '95_qc_Trampoline',
  '100_qc_surf',
  '102_qc_pull-up',
  '103_qc_push-up',
  '104_qc_Plank',
  '105_qc_rock-climb',
  '106_qc_high_jump',
  '108_qc_long_jump',
  '110_qc_cross-country-skiing',
  '112_qc_kite',
  '113_qc_swing',
  '117_qc_kendo',
  '119_qc_jazz',
  '120_qc_other_dance',
  '124_qc_billiard',
  '129_qc_dodge-ball',
  '130_qc_sailboat',
  '135_qc_motorboat',
  '146_qc_burial',
  '148_qc_Aerobic_exercise',
  '149_qc_rolling',
  '150_qc_Handbike',
  '151_qc_physical-mental',
  '152_qc_Lacrosse',
  '153_qc_Battle_rope',
  '154_qc_smith',
  '155_qc_ZUMBA',
  '156_qc_Kabaddi',
  '157_qc_shot',
  '158_qc_javelin',
  '159_qc_dumbbell',
  '160_qc_karting',
];

const sportPicture = (file: string) => {
  const key = SportTagType[Number.parseInt(file, 10)];
  return inBothThemes(glyph(signOfSport(key), { size: 34, fit: 32, colour: 'white' }));
};

export const quickCardSports: PictureFolder = {
  folder: 'deviceQuickCard/quickCard_sport',
  pictures: Object.fromEntries(SPORT_FILES.map((file) => [file, sportPicture(file)])),
};
