/*
 * Describes the pictures for choosing a sport and for a running workout, in one table for each of
 * two folders. Small functions fix the size and colours of the selected and the unselected variant
 * of an icon, so the tables only supply glyph names and, for sport buttons, the name of the dark
 * file. The functions are constants that the tables call while the module loads, so they must stay
 * above the tables.
 */
import { workoutButton } from '../glyphStyles';
import { drawing, glyph, inBothThemes, type Picture, type PictureFolder } from '../picture';

/** Returns the icon of the selected sport, whose button has inverted colours. */
const createSelectedSportIcon = (name: string, darkFile: string): Picture => ({
  ...glyph(name, { size: 20, visibleSize: 18, color: 'onInverse' }),
  darkFile: `ExerciseMain/${darkFile}`,
});
/**
 * Uses the same sizes as the selected variant, so that only the colour changes when a sport is
 * chosen. The dark file is named explicitly because its name does not follow from the key:
 * exercise_climb_black_new pairs with exercise_climb_unselect_dark. The folder is added here, so
 * callers pass the bare name. The property stands after the spread so that it wins over one from
 * the glyph.
 */
const createUnselectedSportIcon = (name: string, darkFile: string): Picture => ({
  ...glyph(name, { size: 20, visibleSize: 18, color: 'foreground' }),
  darkFile: `ExerciseMain/${darkFile}`,
});
const createTopTabIcon = (name: string): Picture =>
  inBothThemes(glyph(name, { size: 32, visibleSize: 26, color: 'neutral' }));
/**
 * Keeps the 32 canvas of the unselected tab, but draws the glyph at 20 instead of 26 to leave a
 * margin of the coloured background around it.
 */
const createSelectedTopTabIcon = (name: string): Picture =>
  inBothThemes(glyph(name, { size: 32, visibleSize: 20, color: 'white', background: { color: '#FB471F' } }));

/**
 * Each sport needs both a selected and an unselected entry with the same glyph. The keys serve as
 * file names, so spellings such as "execise" are part of the name and must not be tidied here
 * alone.
 */
export const exerciseMain: PictureFolder = {
  folder: 'ExerciseMain',
  pictures: {
    icon_exercise_no_target: drawing('emptyTarget', 74),
    icon_exercise_setting: glyph('ms:settings', { size: 28 }),
    icon_exercise_targets: glyph('ms:flag_2', {
      size: 88,
      glyphSize: 32,
      offsetUp: 14,
      background: { color: 'card', cornerRadius: 20 },
    }),
    icon_exercise_outdoor: glyph('ms:nature_people', { size: 24 }),
    icon_exercise_indoor: glyph('ms:home', { size: 24 }),
    icon_exercise_target: inBothThemes(glyph('ms:flag_2', { size: 24, color: 'neutral' })),
    map_current_point_new: drawing('currentPosition', 28),
    icon_map_start_point: drawing('startPin', 32, 40),

    exercise_onFoot_new: createSelectedSportIcon('ms:hiking', 'exercise_onFoot_select_dark'),
    exercise_onFoot_black_new: createUnselectedSportIcon('ms:hiking', 'exercise_onFoot_unselect_dark'),
    exercise_outdoorRun_new: createSelectedSportIcon('ms:directions_run', 'exercise_outdoorRun_select_dark'),
    exercise_outdoorRun_black_new: createUnselectedSportIcon(
      'ms:directions_run',
      'exercise_outdoorRun_unselect_dark',
    ),
    exercise_outdoorWalk_new: createSelectedSportIcon(
      'ms:directions_walk',
      'exercise_outdoorWalk_select_dark',
    ),
    exercise_outdoorWalk_black_new: createUnselectedSportIcon(
      'ms:directions_walk',
      'exercise_outdoorWalk_unselect_dark',
    ),
    exercise_climb_new: createSelectedSportIcon('own:summit', 'exercise_climb_select_dark'),
    exercise_climb_black_new: createUnselectedSportIcon('own:summit', 'exercise_climb_unselect_dark'),
    exercise_cycle_new: createSelectedSportIcon('ms:directions_bike', 'exercise_cycle_select_dark'),
    exercise_cycle_black_new: createUnselectedSportIcon('ms:directions_bike', 'exercise_cycle_unselect_dark'),

    execise_top_run_new: createTopTabIcon('ms:directions_run'),
    execise_top_run_select_new: createSelectedTopTabIcon('ms:directions_run'),
    execise_top_walk_new: createTopTabIcon('ms:directions_walk'),
    execise_top_walk_select_new: createSelectedTopTabIcon('ms:directions_walk'),
    execise_top_hike_new: createTopTabIcon('ms:hiking'),
    execise_top_hike_select_new: createSelectedTopTabIcon('ms:hiking'),
    execise_top_cycling_new: createTopTabIcon('ms:directions_bike'),
    execise_top_cycling_select_new: createSelectedTopTabIcon('ms:directions_bike'),
  },
};

/**
 * Go by the glyph, not the key, when changing a button: icon_exercise_pause shows the play arrow,
 * whereas icon_exercise_suspend shows the pause bars.
 */
export const exerciseDuration: PictureFolder = {
  folder: 'ExerciseMain/exerciseduration',
  pictures: {
    icon_exercise_Bg: inBothThemes(drawing('workoutBackground', 360, 780)),
    icon_exercise_lock: workoutButton('ms:lock-fill', 'white', 'workoutButton'),
    icon_exercise_unlock: workoutButton('ms:lock_open_right-fill', 'white', 'workoutButton'),
    icon_exercise_favorite: inBothThemes(glyph('ms:favorite-fill', { size: 24, color: '#FB471F' })),
    icon_exercise_pause: inBothThemes(workoutButton('ms:play_arrow-fill', 'white', '#FB471F')),
    icon_exercise_stop: workoutButton('ms:stop-fill', 'onAccent', '#D71921'),
    icon_exercise_suspend: inBothThemes(glyph('ms:pause-fill', { size: 25, color: 'white' })),
    icon_exercise_duMapFlag: glyph('ms:flag-fill', { size: 32, color: 'accent' }),
  },
};
