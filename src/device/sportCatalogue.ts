import type { SportTypeOrderItem } from '../cloud/access/VmMotionMonitoringAccess';
import { isSecondWatchModel } from './isSecondWatchModel';
import { type Sport, SportTypeCnName, SportTypeKey } from './sportTypes';

/** Whether a sport can be added to the common sports, can be removed from them, or neither. */
export enum SelectDisplayType {
  normal = 0,
  add = 1,
  delete = 2,
}

export interface SportListItem {
  key: string;
  name: string;
  /** Position of the sport in the sections. An item in the common sports has the position in its original section. */
  sectionIndex: number;
  itemIndex: number;
  selectStyle: SelectDisplayType;
}

/** A section of the sports list. `data` always contains exactly one list. */
export interface SportListSection {
  /** Translation key of the section's title. */
  key: string;
  data: [SportListItem[]];
}

export interface SportsListSequenceData {
  /** All sections. The first one contains the user's common sports. */
  allSportList: SportListSection[];
  defaultSportList: string[];
}

/** Sports that can't be removed from the common ones. */
const FIXED_SPORTS: readonly Sport[] = ['outdoor_running', 'indoor_running'];

/** The other common sports, until the user changes them. */
const DEFAULT_COMMON_SPORTS: readonly Sport[] = [
  'outdoor_walking',
  'indoor_walking',
  'outdoor_cycling',
  'aerodyne_bike',
  'mountaineering',
  'hiking',
  'rowing_machine',
  'free_training',
  'strength_training',
  'yoga',
  'boxing',
  'play_football',
  'play_basketball',
  'skiing',
];

/**
 * The sections, each with the translation key of its title and its sports. Sports that only the second watch model
 * supports come last.
 */
const SPORT_CATEGORIES: readonly (readonly [key: string, sports: string])[] = [
  [
    'gym_sport',
    `outdoor_walking indoor_walking outdoor_cycling aerodyne_bike mountaineering hiking elliptical_machine
    free_training strength_training yoga boxing rowing_machine spinning_bike recumbent_machine walking_machine
    hiit aerobics pilates cross_fit functionala_training physical_training taekwondo trail_running karate fencing
    core_training kendo horizontal_bar parallel_bars cooling cross_training sit_ups fitness aerobic_sport rolling
    flexibility_sport gymnastics athletics push_ups battle_rope smith_machine pull_up plank javelin long_jump
    high_jump trampoline dumbbell free_fighting kick_boxing`,
  ],
  ['dance_sports', 'belly_dance jazz latin_dance ballet street_dance zumba other_dance'],
  [
    'leisure_sports',
    `roller_skating martial_art tai_chi hula_hoop frisbee dart toxophily riding fly_kite swing climb_stairs fishing
    bicycl mind_body_sport wrestling kabaddi kart jump_rope`,
  ],
  [
    'ball_sports',
    `play_badminton play_pingpong play_tennis billiards bowling volleyball shuttlecock handball baseball softball
    play_cricket rugby hockey_ball squash dodgeball play_football play_basketball aussie_football golf pickleball
    stick_tennis shot beach_football beach_volleyball goal_kick teng_qiu`,
  ],
  ['water_sports', 'sailing_boat surfing motorboat'],
  ['winter_sports', 'skate ice_hockey curling snowboard nordic_skiing snow_sports skiing sled'],
  ['other', 'skateboard rock_climbing hunt parachuting racing cool_run'],
];

/** The sports that the workout history and statistics show as tabs, until the user has saved their own list. */
export const DEFAULT_SPORTS = (
  [
    'outdoor_running',
    'indoor_running',
    'outdoor_walking',
    'indoor_walking',
    'outdoor_cycling',
    'aerodyne_bike',
    'jump_rope',
    'mountaineering',
    'hiking',
    'trail_running',
    'skiing',
    'snowboard',
    'nordic_skiing',
    'elliptical_machine',
    'rowing_machine',
    'free_training',
  ] as const
).map((sport) => SportTypeKey[sport]);

/** Only the second watch model supports these. */
const SECOND_MODEL_SPORTS: readonly string[] = [
  SportTypeKey.free_fighting,
  SportTypeKey.kick_boxing,
  SportTypeKey.beach_football,
  SportTypeKey.beach_volleyball,
  SportTypeKey.goal_kick,
  SportTypeKey.teng_qiu,
  SportTypeKey.sled,
  SportTypeKey.parachuting,
  SportTypeKey.cool_run,
  SportTypeKey.racing,
];

/** Whether the watch model supports the sport. */
export function isSupportedByModel(key: string, pid: string): boolean {
  return isSecondWatchModel(pid) || !SECOND_MODEL_SPORTS.includes(key);
}

function createSportItem(
  sport: Sport,
  sectionIndex: number,
  itemIndex: number,
  selectStyle: SelectDisplayType,
): SportListItem {
  return { key: SportTypeKey[sport], name: SportTypeCnName[sport], sectionIndex, itemIndex, selectStyle };
}

/** Creates the list of all sports. The first section contains the common ones. Callers may change the result. */
export function createDefaultCatalogue(): SportListSection[] {
  const categories = SPORT_CATEGORIES.map(([key, sports], index): SportListSection => {
    const items = (sports.split(/\s+/) as Sport[]).map((sport, itemIndex) =>
      createSportItem(sport, index + 1, itemIndex, SelectDisplayType.add),
    );
    return { key, data: [items] };
  });
  const allItems = categories.flatMap(({ data }) => data[0]);
  const commonItems = DEFAULT_COMMON_SPORTS.flatMap((sport) =>
    allItems.filter(({ key }) => key === SportTypeKey[sport]),
  ).map((item) => ({ ...item, selectStyle: SelectDisplayType.delete }));
  const fixedItems = FIXED_SPORTS.map((sport, itemIndex) =>
    createSportItem(sport, 0, itemIndex, SelectDisplayType.normal),
  );
  return [{ key: 'common_sports_title', data: [[...fixedItems, ...commonItems]] }, ...categories];
}

/** Converts a string to a number. A missing value stays undefined instead of becoming 0. */
const toNumberIfSet = (value: number) => value && Number(value);

/**
 * Creates the list of all sports, with the user's common sports. Throws an error if a position in `sportOrder` doesn't
 * exist.
 */
export function createUserSportLists(sportOrder: readonly SportTypeOrderItem[]): SportsListSequenceData {
  const [defaultCommonSection, ...categories] = createDefaultCatalogue() as [
    SportListSection,
    ...SportListSection[],
  ];
  const commonItems = sportOrder.map(({ sportType, sportTypeName = '', ...position }) => ({
    key: sportType.toLowerCase(),
    name: sportTypeName,
    sectionIndex: toNumberIfSet(position.sectionIndex),
    itemIndex: toNumberIfSet(position.listIndex),
    selectStyle: toNumberIfSet(position.selectStyle),
  }));
  if (commonItems.length === 0) return createDefaultSportLists();
  // Common sports can't be added again from their category. Those of section 0 are in no category.
  for (const { sectionIndex, itemIndex } of commonItems) {
    if (sectionIndex === 0) continue;
    const categoryItem = categories[sectionIndex - 1]?.data[0][itemIndex];
    if (!categoryItem) throw new Error(`There is no sport at position ${sectionIndex}/${itemIndex}.`);
    categoryItem.selectStyle = SelectDisplayType.normal;
  }
  return {
    allSportList: [{ ...defaultCommonSection, data: [commonItems] }, ...categories],
    defaultSportList: commonItems.map(({ key }) => key),
  };
}

export function createDefaultSportLists(): SportsListSequenceData {
  return { allSportList: createDefaultCatalogue(), defaultSportList: [...DEFAULT_SPORTS] };
}
