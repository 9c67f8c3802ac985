/*
 * Holds the fixed table of cards that a page can contain, grouped into families, and turns its
 * compact rows into entries for the screens. The editor's list comes from `createCatalogue`, while
 * `findCard` resolves a single ID that was read from the watch. Both build entries in the same
 * helper, so a card has the same key, shape and default sport either way. The key ties a card to
 * its family: cutting off its end gives the family name, which in turn leads to the translated
 * title. The table itself is never changed, as callers get new objects.
 */
import type { ImageSourcePropType as Picture } from 'react-native';
import type { TranslationKey } from '../../../i18n/registers';
import * as images from './cardImages';
import { QuickCardType } from './QuickCardUtil';

/** A card that the user can put on a page. */
export interface QuickCardCatalogueEntry {
  /**
   * Passed on by reference from the table, so copies of an entry share the same image object.
   */
  image: Picture;
  /** Family of the card and a digit, such as "Step_2". Several cards may have the same key. Only `index` is unique. */
  key: string;
  /**
   * Shape of the card. A rectangle takes a complete row of two slots, the other shapes take one
   * slot.
   */
  type: QuickCardType;
  /** ID of the card on the watch. */
  index: number;
  /** Code of the sport on the watch, or 0 if the card shows no sport. */
  sportId: number;
}

/**
 * One family of cards with its translated title, as a section of a list.
 */
export interface QuickCardCatalogueSection {
  /**
   * The same number as `index`, but as text.
   */
  key: string;
  /**
   * Position of the family in the table, not the ID of a card.
   */
  index: number;
  title: string;
  data: QuickCardCatalogueEntry[];
}

/**
 * The digit only has to complete the key and need not match the position in the list. It must stay
 * a single digit, because `getCardFamily` cuts off exactly two characters: "Step_2" gives "Step",
 * but "Step_10" would give "Step_".
 */
type Card = readonly [digit: number, type: QuickCardType, id: number, picture: Picture];

/**
 * The `family` must be unique, because it decides which cards exclude each other on a page, and
 * the title lookup stops at the first match. It is part of the card keys and isn't translated.
 */
interface CardFamily {
  title: TranslationKey;
  family: string;
  cards: readonly Card[];
}

/**
 * Short names for the table below. They are read while this module loads, so `QuickCardType` must
 * be a real object at that time and not just a type.
 */
const { square, circular, rectangle } = QuickCardType;

/**
 * The order of families and cards is the order in which the catalogue lists them. Labels such as
 * "Steps 2/6" count positions here, not digits: in the heart rate family, card 29 has digit 1 but
 * comes last. Digits can repeat, as with the sport cards 87, 90 and 91, which all get the key
 * "Sport_0". An ID must occur only once, since `findCard` returns the first match, and it must be
 * above 0, which stands for an empty slot.
 */
const CARD_FAMILIES: readonly CardFamily[] = [
  {
    title: 'activity',
    family: 'Activity_Record',
    cards: [[0, rectangle, 93, images.i_today_black_rectangle]],
  },
  {
    title: 'step',
    family: 'Step',
    cards: [
      [0, circular, 2, images.i_step_black_circle],
      [1, rectangle, 1, images.i_step_black_rectangle],
      [2, square, 4, images.i_step_black_square],
      [3, circular, 5, images.i_step_circle],
      [4, square, 3, images.i_steps_black_square],
      [5, square, 6, images.i_steps_square],
    ],
  },
  {
    title: 'kcal',
    family: 'Calorie',
    cards: [
      [0, square, 9, images.i_calories_black_rectangle],
      [1, square, 12, images.i_calories_square],
      [2, rectangle, 7, images.i_kcal_black_rectangle],
      [3, square, 10, images.i_kcal_black_square],
      [4, circular, 8, images.i_heat_black_circle],
      [5, circular, 11, images.i_heat_circle],
    ],
  },
  {
    title: 'stand',
    family: 'Stand',
    cards: [
      [0, circular, 14, images.i_stand_black_circle],
      [1, square, 15, images.i_stand_black_square],
      [2, circular, 17, images.i_stand_circle],
      [3, square, 18, images.i_stand_square],
      [4, rectangle, 13, images.i_times_black_rectangle],
      [5, square, 16, images.i_times_black_graph_square],
    ],
  },
  {
    title: 'moderate_to_high_intensity',
    family: 'Moderate',
    cards: [
      [0, circular, 20, images.i_sport_black_circle],
      [1, circular, 23, images.i_sport_circle],
      [2, square, 21, images.i_exercise_black_square],
      [3, square, 24, images.i_exercise_square],
      [4, square, 22, images.i_mins_black_square],
      [5, rectangle, 19, images.i_mins_black_rectangle],
    ],
  },
  {
    title: 'heart_rate',
    family: 'HeartRate',
    cards: [
      [0, square, 27, images.i_heart_bpm_black_square],
      [2, square, 30, images.i_heartRate_circle],
      [3, circular, 26, images.i_bpm_black_circle],
      [4, rectangle, 25, images.i_bpm_black_rectangle],
      [5, square, 28, images.i_bpm_black_square],
      [1, circular, 29, images.i_heartRate_circle_red],
    ],
  },
  {
    title: 'blood_oxygen',
    family: 'Blood_oxygen',
    cards: [
      [0, square, 33, images.i_oxy_black_square],
      [1, square, 36, images.i_oxy_square],
      [2, circular, 32, images.i_co2_black_circle],
      [3, rectangle, 31, images.i_co2_black_rectangle],
      [4, square, 34, images.i_heartrate_black_square],
      [5, circular, 35, images.i_oxy_circle],
    ],
  },
  {
    title: 'pressure',
    family: 'Stress',
    cards: [
      [0, rectangle, 37, images.i_stress_black_rectangle],
      [1, square, 39, images.i_Stress_black_square],
      [2, circular, 38, images.i_stress_black_circle],
      [3, square, 42, images.i_Stress_square],
      [4, circular, 41, images.i_stress_circle],
      [5, square, 40, images.i_medium_black_square],
    ],
  },
  {
    title: 'sleep',
    family: 'Sleep',
    cards: [
      [0, rectangle, 43, images.i_sleep_black_rectangle],
      [1, square, 46, images.i_sleep_black_square],
      [2, circular, 47, images.i_sleep_circle],
      [3, square, 48, images.i_sleep_square],
      [4, circular, 44, images.i_sleeps_black_circle],
      [5, square, 45, images.i_sleeps_black_square],
    ],
  },
  {
    title: 'weather',
    family: 'Weather',
    cards: [
      [0, circular, 50, images.i_weather_black_circle],
      [1, rectangle, 49, images.i_weather_black_rectangle],
      [2, square, 51, images.i_weather_black_square],
      [3, circular, 52, images.i_weather_circle],
      [5, rectangle, 97, images.i_weather_black_now],
      [4, square, 53, images.i_weather_square],
      [6, rectangle, 98, images.i_weather_black_today],
    ],
  },
  {
    title: 'card_timer',
    family: 'Timers',
    cards: [
      [0, square, 56, images.i_timer_black_square],
      [1, square, 58, images.i_timer_square],
      [2, circular, 55, images.i_timers_black_circle],
      [3, rectangle, 54, images.i_timers_black_rectangle],
      [4, circular, 57, images.i_timers_circle],
    ],
  },
  {
    title: 'card_breath',
    family: 'Breathing',
    cards: [
      [0, circular, 59, images.i_breath_black_circle],
      [1, square, 60, images.i_breath_black_square],
      [2, circular, 61, images.i_breath_circle],
      [3, square, 62, images.i_breath_square],
    ],
  },
  {
    title: 'card_stopwatch',
    family: 'StopWatch',
    cards: [
      [3, circular, 63, images.i_stopWatch_black_circle],
      [0, square, 65, images.i_stopWatch_black_square],
      [1, circular, 66, images.i_stopWatch_circle],
      [2, square, 67, images.i_stopWatch_square],
    ],
  },
  {
    title: 'card_battery',
    family: 'Battery',
    cards: [
      [0, square, 69, images.i_battery_black_square],
      [1, square, 71, images.i_battery_square],
      [2, circular, 68, images.i_battery_black_circl],
      [3, circular, 70, images.i_battery_circle],
    ],
  },
  {
    title: 'recent_cycle_title',
    family: 'Recents',
    cards: [
      [0, circular, 73, images.i_recents_black_circle],
      [1, rectangle, 72, images.i_recents_black_rectangle],
      [2, square, 74, images.i_recents_black_square],
      [3, circular, 75, images.i_recents_circle],
      [4, square, 76, images.i_recents_square],
    ],
  },
  {
    title: 'topContacts',
    family: 'Contacts',
    cards: [
      [0, circular, 78, images.i_contacts_black_circle],
      [1, rectangle, 77, images.i_contacts_black_rectangle],
      [2, square, 79, images.i_contacts_black_square],
      [3, circular, 80, images.i_contacts_circle],
      [4, square, 81, images.i_contacts_square],
    ],
  },
  {
    title: 'card_dial',
    family: 'Dial',
    cards: [
      [0, circular, 83, images.i_dial_black_circle],
      [1, square, 84, images.i_dial_black_square],
      [2, circular, 85, images.i_dial_circle],
      [3, square, 86, images.i_dial_square],
      [4, rectangle, 82, images.i_dial_black_rectangle],
    ],
  },
  {
    title: 'musicControl',
    family: 'Music',
    cards: [[0, rectangle, 92, images.i_music_rectangle]],
  },
  {
    title: 'vital_index',
    family: 'PAI',
    cards: [[0, rectangle, 94, images.i_progress_black_rectangle]],
  },
  {
    title: 'cycle_title',
    family: 'Cycle',
    cards: [[0, rectangle, 96, images.i_periodEnds_black_rectangle]],
  },
  {
    title: 'execise',
    family: 'Sport',
    cards: [
      [0, rectangle, 87, images.i_black_rectangle_bg],
      [1, circular, 88, images.i_black_circle_bg],
      [2, square, 89, images.i_black_square_bg],
      [0, circular, 90, images.i_circle_bg],
      [0, square, 91, images.i_square_bg],
    ],
  },
];

/**
 * Must equal the `family` of the sport cards in the table, otherwise they would get no sport.
 */
const SPORT_FAMILY = 'Sport';
/**
 * Sport of a sport card until the user selects another one or the watch reports its own.
 */
const OUTDOOR_RUNNING = 2;

/** Returns the family of a card. A page can have only one card of each family. */
export const getCardFamily = (cardKey: string): string => cardKey.slice(0, -2);

/** Returns all cards as new objects, so that the caller can change their sport. */
export function createCatalogue(translate: (key: TranslationKey) => string): QuickCardCatalogueSection[] {
  // Titles are translated on each call, so a catalogue keeps the language it was created with. The
  // index doubles as a stable key, because the table is constant.
  return CARD_FAMILIES.map(({ title, family, cards }, index) => ({
    key: String(index),
    index,
    title: translate(title),
    data: cards.map((card) => createCatalogueEntry(family, card)),
  }));
}

/** Returns undefined for a card that only newer versions of the app know. */
export function findCard(id: number): QuickCardCatalogueEntry | undefined {
  // Searches family by family, with a strict comparison, so the ID has to be a number and not
  // text. The entry is a new object, and a sport card comes with the default sport. `parseSlots`
  // therefore replaces `sportId` with the value from the watch.
  for (const { family, cards } of CARD_FAMILIES) {
    const card = cards.find(([, , cardId]) => cardId === id);
    if (card) return createCatalogueEntry(family, card);
  }
  // Also reached for 0, the ID of an empty slot, as the IDs in the table start at 1. The caller
  // has to tell an empty slot from an unknown card by the ID.
  return undefined;
}

/**
 * Turns a row of the table into an entry. For example, the family "Step" with the row for card 4
 * gives the key "Step_2", index 4 and sport 0.
 */
function createCatalogueEntry(family: string, [digit, type, index, image]: Card): QuickCardCatalogueEntry {
  // A sport of 0 has a meaning of its own: `describeCard` then names the card by its family
  // instead of by a sport.
  const sportId = family === SPORT_FAMILY ? OUTDOOR_RUNNING : 0;
  return { image, key: `${family}_${digit}`, type, index, sportId };
}

/**
 * Returns undefined if no family matches, which is normal for empty slots. The key
 * "quickCardEmpty1" is cut to "quickCardEmpt", finds no title here, and leads to an empty
 * description.
 */
export const getFamilyTitleKey = (family: string): TranslationKey | undefined =>
  CARD_FAMILIES.find((each) => each.family === family)?.title;
