/*
 * Draws the preview pictures of the watch's quick cards and the icons of its sport cards. Small
 * functions and constants build lists of card contents, which the large table spreads into a dark
 * or a bright card of a given shape. The sport icons take another path: each file name yields a
 * sport code, the code yields a key, and the key yields a glyph. Everything is built while the
 * module loads, so helpers and constants must be declared before the tables that use them.
 */
import { SportTagType } from '../../../src/device/sportTypes';
import { glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';
import {
  barChart,
  brightCard,
  type DrawCardContent,
  darkCard,
  icon,
  lineChart,
  numberText,
  progressBar,
  progressRing,
  textLines,
} from '../svgParts/quickCard';
import { getSportIcon } from './sports';

/** A small icon above a number. */
const iconAboveText = (name: string, text: string): DrawCardContent[] => [
  icon(name, 40, 26, 24),
  numberText(text),
];
/** A small icon in the corner, above a chart. */
const cornerIcon = (name: string) => icon(name, 26, 24, 20);
/** For wide cards: a large icon with a number next to it. */
const iconBesideText = (name: string, text: string): DrawCardContent[] => [
  icon(name, 36, 40, 36),
  numberText(text, 110, 28),
];
/** The position and width of a chart or progress bar on a wide card. */
const CHART_AREA = [72, 76, 66] as const;
/**
 * The progress bar needs its own numbers because it takes its area after the progress value, with
 * a lower height of drawing than a chart. The const assertion on both areas keeps them tuples of
 * three; TypeScript rejects spreading a plain number array into fixed parameters.
 */
const PROGRESS_BAR_AREA = [74, 72, 56] as const;

/**
 * The glyph of each subject is named once, so that its round, square and wide cards keep the same
 * icon. Glyphs that a single card needs are written directly in the table.
 */
const STEPS = 'ms:steps';
const CALORIES = 'ms:local_fire_department-fill';
const STAND = 'ms:accessibility_new-fill';
/**
 * Also stands for the exercise minutes, so the cards with "mins" in their key show the runner as
 * well.
 */
const EXERCISE = 'ms:directions_run';
const HEART = 'ms:favorite-fill';
const OXYGEN = 'ms:spo2';
const STRESS = 'ms:stress_management';
const SLEEP = 'ms:bedtime-fill';
const SUN = 'ms:sunny-fill';
const CLOUD = 'ms:partly_cloudy_day-fill';
const RAIN = 'ms:rainy-fill';
/**
 * Mind the glyph names here: timer cards show an hourglass, while the glyph called timer belongs
 * to the stopwatch cards.
 */
const TIMER = 'ms:hourglass_top';
const STOPWATCH = 'ms:timer';
const BREATH = 'ms:air';
/**
 * The glyph shows a battery at 75 percent, which agrees with the ring at 0.75 and the text 75 on
 * the battery cards. Change all three together.
 */
const BATTERY = 'ms:battery_horiz_075';
const RECENT = 'ms:history';
const CONTACT = 'ms:person-fill';
const KEYPAD = 'ms:dialpad';

/**
 * Three sample icons for the right part of the wide card of recent apps. The index sets the
 * horizontal position: 78, 108 and 138. The step of 30 is larger than the icon size of 20, so
 * neighbours do not touch, and the start at 78 leaves room for the large icon at 36.
 */
const RECENT_APPS = ['ms:alarm', 'ms:music_note-fill', 'ms:sunny-fill'].map((name, index) =>
  icon(name, 78 + index * 30, 40, 20),
);

/**
 * Invented sample values for the charts. Square cards get six bars, which share the card with an
 * icon in the corner.
 */
const BAR_HEIGHTS = [8, 18, 12, 26, 16, 10];
/**
 * Nine bars for the chart beside the icon and number of a wide card. The tallest is 22, against 26
 * on the square card.
 */
const WIDE_BAR_HEIGHTS = [4, 10, 18, 12, 22, 16, 8, 12, 6];
/**
 * Uneven values with one sharp rise from 6 to 24 and a drop to 2, so that the line resembles a
 * heartbeat. The oxygen card with a chart uses it too.
 */
const PULSE = [8, 12, 6, 24, 2, 14, 10, 18];
/**
 * The same kind of line with twelve points instead of eight, for wide cards.
 */
const LONG_PULSE = [8, 10, 6, 22, 2, 12, 9, 14, 8, 20, 4, 12];

/** Several progress rings in a row, each with an icon. */
const progressRings = (...rings: [name: string, progress: number][]): DrawCardContent[] =>
  rings.flatMap(([name, progress], index) => {
    // The ring and its icon share this position, so the icon stays centred on its ring. Three
    // entries land at 32, 80 and 128, evenly spaced around 80. A fourth would land at 176, so the
    // step has to shrink before more are added. The two items of each entry are flattened into one
    // list, ready to be spread into a card.
    const x = 32 + index * 48;
    return [progressRing(progress, x, 19, 5), icon(name, x, 40, 20)];
  });

/** The weather forecast for the next hours. */
const forecast = (...hours: [name: string, degrees: string][]): DrawCardContent[] =>
  hours.flatMap(([name, degrees], index) => {
    // Uses the same columns as the progress rings: 32, 80 and 128 for three hours. The icon is
    // placed at height 28 and the temperature at 58 below it, both on the same horizontal
    // position.
    const x = 32 + index * 48;
    return [icon(name, x, 28, 28), numberText(degrees, x, 58, 13)];
  });

/**
 * The function decides between dark and bright and its first argument decides the shape; the key
 * is only the file name and may suggest something else. For example, qc_heartRate_circle_new is
 * drawn as a square, and qc_heartrate_black_square_new shows the oxygen icon. Numbers and progress
 * values are fixed samples, so cards of one subject should repeat the same figure, as the step
 * cards do with 8426. Cards called with a shape alone, such as the qc_common ones, stay blank. An
 * icon called with a name alone takes its default place and size.
 */
const CARDS: Record<string, Picture> = {
  qc_today_black_rectangle_new: darkCard(
    'wide',
    ...progressRings([STEPS, 0.8], [EXERCISE, 0.6], [STAND, 0.9]),
  ),

  qc_step_black_circle_new: darkCard('circle', progressRing(0.7), icon(STEPS, 40, 40, 32)),
  qc_step_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(STEPS, '8426'),
    barChart(WIDE_BAR_HEIGHTS, ...CHART_AREA),
  ),
  qc_step_black_square_new: darkCard('square', ...iconAboveText(STEPS, '8426')),
  qc_step_circle_new: brightCard('circle', ...iconAboveText(STEPS, '8426')),
  qc_steps_black_square_new: darkCard('square', cornerIcon(STEPS), barChart(BAR_HEIGHTS)),
  qc_steps_square_new: brightCard('square', ...iconAboveText(STEPS, '8426')),

  qc_heat_black_circle_new: darkCard('circle', progressRing(0.55), icon(CALORIES, 40, 40, 30)),
  qc_heat_circle_new: brightCard('circle', ...iconAboveText(CALORIES, '326')),
  qc_kcal_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(CALORIES, '326'),
    barChart(WIDE_BAR_HEIGHTS, ...CHART_AREA),
  ),
  qc_kcal_black_square_new: darkCard('square', ...iconAboveText(CALORIES, '326')),
  qc_calories_black_rectangle_new: darkCard('square', cornerIcon(CALORIES), barChart(BAR_HEIGHTS)),
  qc_calories_square_new: brightCard('square', ...iconAboveText(CALORIES, '326')),

  qc_stand_black_circle_new: darkCard('circle', progressRing(0.75), icon(STAND, 40, 40, 32)),
  qc_stand_black_square_new: darkCard('square', ...iconAboveText(STAND, '9')),
  qc_stand_circle_new: brightCard('circle', ...iconAboveText(STAND, '9')),
  qc_stand_square_new: brightCard('square', ...iconAboveText(STAND, '9')),
  qc_times_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(STAND, '9'),
    barChart(WIDE_BAR_HEIGHTS, ...CHART_AREA),
  ),
  qc_stand_black_graph_square: darkCard('square', cornerIcon(STAND), barChart(BAR_HEIGHTS)),

  qc_sport_black_circle_new: darkCard('circle', progressRing(0.6), icon(EXERCISE, 40, 40, 32)),
  qc_sport_circle_new: brightCard('circle', ...iconAboveText(EXERCISE, '42')),
  qc_exercise_black_square_new: darkCard('square', cornerIcon(EXERCISE), barChart(BAR_HEIGHTS)),
  qc_exercise_square_new: brightCard('square', ...iconAboveText(EXERCISE, '42')),
  qc_mins_black_square_new: darkCard('square', ...iconAboveText(EXERCISE, '42')),
  qc_mins_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(EXERCISE, '42'),
    barChart(WIDE_BAR_HEIGHTS, ...CHART_AREA),
  ),

  qc_bpm_black_circle_new: darkCard('circle', ...iconAboveText(HEART, '72')),
  qc_bpm_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(HEART, '72'),
    lineChart(LONG_PULSE, ...CHART_AREA),
  ),
  qc_bpm_black_square_new: darkCard('square', ...iconAboveText(HEART, '72')),
  qc_heart_bpm_black_square_new: darkCard('square', cornerIcon(HEART), lineChart(PULSE)),
  qc_heartRate_circle_new: brightCard('square', ...iconAboveText(HEART, '72')),
  qc_heartRate_circle_red_new: brightCard('circle', ...iconAboveText(HEART, '72')),

  qc_co2_black_circle_new: darkCard('circle', progressRing(0.97), icon(OXYGEN, 40, 40, 32)),
  qc_co2_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(OXYGEN, '98'),
    lineChart(LONG_PULSE, ...CHART_AREA),
  ),
  qc_oxy_black_square_new: darkCard('square', ...iconAboveText(OXYGEN, '98')),
  qc_oxy_circle_new: brightCard('circle', ...iconAboveText(OXYGEN, '98')),
  qc_oxy_square_new: brightCard('square', ...iconAboveText(OXYGEN, '98')),
  qc_heartrate_black_square_new: darkCard('square', cornerIcon(OXYGEN), lineChart(PULSE)),

  qc_stress_black_circle_new: darkCard('circle', progressRing(0.34), icon(STRESS, 40, 40, 32)),
  qc_stress_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(STRESS, '34'),
    barChart(WIDE_BAR_HEIGHTS, ...CHART_AREA),
  ),
  qc_stress_circle_new: brightCard('circle', ...iconAboveText(STRESS, '34')),
  qc_Stress_black_square_new: darkCard('square', ...iconAboveText(STRESS, '34')),
  qc_Stress_square_new: brightCard('square', ...iconAboveText(STRESS, '34')),
  qc_medium_black_square_new: darkCard('square', icon(STRESS, 40, 32, 32), progressBar(0.5)),

  qc_sleep_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(SLEEP, '7:32'),
    progressBar(0.8, ...PROGRESS_BAR_AREA),
  ),
  qc_sleep_black_square_new: darkCard('square', ...iconAboveText(SLEEP, '7:32')),
  qc_sleep_circle_new: brightCard('circle', ...iconAboveText(SLEEP, '7:32')),
  qc_sleep_square_new: brightCard('square', ...iconAboveText(SLEEP, '7:32')),
  qc_sleeps_black_circle_new: darkCard('circle', progressRing(0.9), icon(SLEEP, 40, 40, 28)),
  qc_sleeps_black_square_new: darkCard('square', cornerIcon(SLEEP), barChart([24, 12, 20, 8, 16, 10])),

  qc_weather_black_circle_new: darkCard('circle', ...iconAboveText(CLOUD, '21')),
  qc_weather_black_now_new: darkCard('wide', icon(SUN, 44, 40, 48), numberText('21', 110, 40, 34)),
  qc_weather_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(CLOUD, '21'),
    lineChart([2, 6, 12, 18, 16, 8, 4], ...CHART_AREA),
  ),
  qc_weather_black_square_new: darkCard('square', ...iconAboveText(CLOUD, '21')),
  qc_weather_black_today_new: darkCard('wide', ...forecast([SUN, '21'], [CLOUD, '19'], [RAIN, '16'])),
  qc_weather_circle_new: brightCard('circle', ...iconAboveText(CLOUD, '21')),
  qc_weather_square_new: brightCard('square', ...iconAboveText(CLOUD, '21')),

  qc_timer_black_square_new: darkCard('square', ...iconAboveText(TIMER, '05:00')),
  qc_timer_square_new: brightCard('square', ...iconAboveText(TIMER, '05:00')),
  qc_timers_black_circle_new: darkCard('circle', progressRing(0.4), icon(TIMER, 40, 40, 30)),
  qc_timers_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText(TIMER, '05:00'),
    progressBar(0.4, ...PROGRESS_BAR_AREA),
  ),
  qc_timers_circle_new: brightCard('circle', icon(TIMER)),

  qc_breath_black_circle_new: darkCard('circle', icon(BREATH)),
  qc_breath_black_square_new: darkCard('square', icon(BREATH)),
  qc_breath_circle_new: brightCard('circle', icon(BREATH)),
  qc_breath_square_new: brightCard('square', icon(BREATH)),

  qc_stopWatch_black_circle_new: darkCard('circle', icon(STOPWATCH)),
  qc_stopWatch_black_square_new: darkCard('square', ...iconAboveText(STOPWATCH, '00:00')),
  qc_stopWatch_circle_new: brightCard('circle', icon(STOPWATCH)),
  qc_stopWatch_square_new: brightCard('square', ...iconAboveText(STOPWATCH, '00:00')),

  qc_bettery_black_circle_new: darkCard('circle', progressRing(0.75), icon(BATTERY, 40, 40, 30)),
  qc_battery_black_square_new: darkCard('square', ...iconAboveText(BATTERY, '75')),
  qc_bettery_circle_new: brightCard('circle', ...iconAboveText(BATTERY, '75')),
  qc_battery_square_new: brightCard('square', ...iconAboveText(BATTERY, '75')),

  qc_recents_black_circle_new: darkCard('circle', icon(RECENT)),
  qc_recents_black_rectangle_new: darkCard('wide', icon(RECENT, 36, 40, 36), ...RECENT_APPS),
  qc_recents_black_square_new: darkCard('square', icon(RECENT)),
  qc_recents_circle_new: brightCard('circle', icon(RECENT)),
  qc_recents_square_new: brightCard('square', icon(RECENT)),

  qc_contacts_black_circle_new: darkCard('circle', icon(CONTACT)),
  qc_contacts_black_rectangle_new: darkCard('wide', icon(CONTACT, 36, 40, 36), textLines(3, 72, 60)),
  qc_contacts_black_square_new: darkCard('square', icon(CONTACT)),
  qc_contacts_circle_new: brightCard('circle', icon(CONTACT)),
  qc_contacts_square_new: brightCard('square', icon(CONTACT)),

  qc_dial_black_circle_new: darkCard('circle', icon(KEYPAD)),
  qc_dial_black_rectangle_new: darkCard(
    'wide',
    icon(KEYPAD, 44, 40, 40),
    icon('ms:call-fill', 112, 40, 38, 'accent'),
  ),
  qc_dial_black_square_new: darkCard('square', icon(KEYPAD)),
  qc_dial_circle_new: brightCard('circle', icon(KEYPAD)),
  qc_dial_square_new: brightCard('square', icon(KEYPAD)),

  qc_music_rectangle_new: brightCard(
    'wide',
    icon('ms:skip_previous-fill', 36, 40, 24),
    icon('ms:play_arrow-fill', 80, 40, 34),
    icon('ms:skip_next-fill', 124, 40, 24),
  ),
  qc_progress_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText('ms:bolt-fill', '86'),
    progressBar(0.86, ...PROGRESS_BAR_AREA),
  ),
  qc_periodEnds_black_rectangle_new: darkCard(
    'wide',
    ...iconBesideText('ms:menstrual_health', '12'),
    progressBar(0.4, ...PROGRESS_BAR_AREA),
  ),

  qc_common_circle_black_new: darkCard('circle'),
  qc_common_circle_new: brightCard('circle'),
  qc_common_rectangle_black_new: darkCard('wide'),
  qc_common_square_black_new: darkCard('square'),
  qc_common_square_new: brightCard('square'),
};

/**
 * These cards and the sport icons below go to separate folders, hence the two tables.
 */
export const quickCards: PictureFolder = { folder: 'deviceQuickCard', pictures: CARDS };

/** The files with the icons on sport cards. Each name starts with the code that the watch uses for the sport. */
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

/**
 * Turns a file name into its picture, so the list above needs no glyph names: the sport's icon is
 * looked up through its code and drawn in white for both themes.
 */
const createSportPicture = (file: string) => {
  // Parsing stops at the first character that is not a digit, so 10_qc_pingpong gives 10 and
  // 2_outdoor_run gives 2, whatever follows the underscore. The number is then used to look up the
  // sport's key. A name without a leading number gives NaN, and a code that SportTagType lacks
  // gives undefined, so add a sport there before listing its file.
  const key = SportTagType[Number.parseInt(file, 10)];
  // The glyph comes from the table of sports, so a sport card shows the same symbol as that table
  // and follows its changes. A visible size of 32 on a canvas of 34 leaves a margin of 1 on each
  // side.
  return inBothThemes(glyph(getSportIcon(key), { size: 34, visibleSize: 32, color: 'white' }));
};

/**
 * Each full file name becomes the key, including spaces and hyphens as in 36_qc_ice hockey. A name
 * listed twice would not be reported: the later entry silently replaces the earlier one. Two
 * different names with the same code would both be kept and show the same icon.
 */
export const quickCardSports: PictureFolder = {
  folder: 'deviceQuickCard/quickCard_sport',
  pictures: Object.fromEntries(SPORT_FILES.map((file) => [file, createSportPicture(file)])),
};
