import type { ImageSourcePropType as Picture } from 'react-native';
import type { TranslationKey } from '../../../i18n/registers';
import * as pictures from './cardPictures';
import { QuickCardType } from './QuickCardUtil';

/** A card that the user can put on a page. */
export interface QuickCardCatalogueEntry {
  image: Picture;
  /** The card's family and a digit, such as "Step_2". Some share it: only `index` tells all cards apart. */
  key: string;
  type: QuickCardType;
  /** The card's id on the watch. */
  index: number;
  /** The sport's code on the watch; 0 for a card that shows no sport. */
  sportId: number;
}

export interface QuickCardCatalogueSection {
  key: string;
  index: number;
  title: string;
  data: QuickCardCatalogueEntry[];
}

type Card = readonly [digit: number, type: QuickCardType, id: number, picture: Picture];

interface Family {
  title: TranslationKey;
  family: string;
  cards: readonly Card[];
}

const { square, circular, rectangle } = QuickCardType;

const FAMILIES: readonly Family[] = [
  {
    title: 'activity',
    family: 'Activity_Record',
    cards: [[0, rectangle, 93, pictures.i_today_black_rectangle]],
  },
  {
    title: 'step',
    family: 'Step',
    cards: [
      [0, circular, 2, pictures.i_step_black_circle],
      [1, rectangle, 1, pictures.i_step_black_rectangle],
      [2, square, 4, pictures.i_step_black_square],
      [3, circular, 5, pictures.i_step_circle],
      [4, square, 3, pictures.i_steps_black_square],
      [5, square, 6, pictures.i_steps_square],
    ],
  },
  {
    title: 'kcal',
    family: 'Calorie',
    cards: [
      [0, square, 9, pictures.i_calories_black_rectangle],
      [1, square, 12, pictures.i_calories_square],
      [2, rectangle, 7, pictures.i_kcal_black_rectangle],
      [3, square, 10, pictures.i_kcal_black_square],
      [4, circular, 8, pictures.i_heat_black_circle],
      [5, circular, 11, pictures.i_heat_circle],
    ],
  },
  {
    title: 'stand',
    family: 'Stand',
    cards: [
      [0, circular, 14, pictures.i_stand_black_circle],
      [1, square, 15, pictures.i_stand_black_square],
      [2, circular, 17, pictures.i_stand_circle],
      [3, square, 18, pictures.i_stand_square],
      [4, rectangle, 13, pictures.i_times_black_rectangle],
      [5, square, 16, pictures.i_times_black_graph_square],
    ],
  },
  {
    title: 'moderate_to_high_intensity',
    family: 'Moderate',
    cards: [
      [0, circular, 20, pictures.i_sport_black_circle],
      [1, circular, 23, pictures.i_sport_circle],
      [2, square, 21, pictures.i_exercise_black_square],
      [3, square, 24, pictures.i_exercise_square],
      [4, square, 22, pictures.i_mins_black_square],
      [5, rectangle, 19, pictures.i_mins_black_rectangle],
    ],
  },
  {
    title: 'heart_rate',
    family: 'HeartRate',
    cards: [
      [0, square, 27, pictures.i_heart_bpm_black_square],
      [2, square, 30, pictures.i_heartRate_circle],
      [3, circular, 26, pictures.i_bpm_black_circle],
      [4, rectangle, 25, pictures.i_bpm_black_rectangle],
      [5, square, 28, pictures.i_bpm_black_square],
      [1, circular, 29, pictures.i_heartRate_circle_red],
    ],
  },
  {
    title: 'blood_oxygen',
    family: 'Blood_oxygen',
    cards: [
      [0, square, 33, pictures.i_oxy_black_square],
      [1, square, 36, pictures.i_oxy_square],
      [2, circular, 32, pictures.i_co2_black_circle],
      [3, rectangle, 31, pictures.i_co2_black_rectangle],
      [4, square, 34, pictures.i_heartrate_black_square],
      [5, circular, 35, pictures.i_oxy_circle],
    ],
  },
  {
    title: 'pressure',
    family: 'Stress',
    cards: [
      [0, rectangle, 37, pictures.i_stress_black_rectangle],
      [1, square, 39, pictures.i_Stress_black_square],
      [2, circular, 38, pictures.i_stress_black_circle],
      [3, square, 42, pictures.i_Stress_square],
      [4, circular, 41, pictures.i_stress_circle],
      [5, square, 40, pictures.i_medium_black_square],
    ],
  },
  {
    title: 'sleep',
    family: 'Sleep',
    cards: [
      [0, rectangle, 43, pictures.i_sleep_black_rectangle],
      [1, square, 46, pictures.i_sleep_black_square],
      [2, circular, 47, pictures.i_sleep_circle],
      [3, square, 48, pictures.i_sleep_square],
      [4, circular, 44, pictures.i_sleeps_black_circle],
      [5, square, 45, pictures.i_sleeps_black_square],
    ],
  },
  {
    title: 'weather',
    family: 'Weather',
    cards: [
      [0, circular, 50, pictures.i_weather_black_circle],
      [1, rectangle, 49, pictures.i_weather_black_rectangle],
      [2, square, 51, pictures.i_weather_black_square],
      [3, circular, 52, pictures.i_weather_circle],
      [5, rectangle, 97, pictures.i_weather_black_now],
      [4, square, 53, pictures.i_weather_square],
      [6, rectangle, 98, pictures.i_weather_black_today],
    ],
  },
  {
    title: 'card_timer',
    family: 'Timers',
    cards: [
      [0, square, 56, pictures.i_timer_black_square],
      [1, square, 58, pictures.i_timer_square],
      [2, circular, 55, pictures.i_timers_black_circle],
      [3, rectangle, 54, pictures.i_timers_black_rectangle],
      [4, circular, 57, pictures.i_timers_circle],
    ],
  },
  {
    title: 'card_breath',
    family: 'Breathing',
    cards: [
      [0, circular, 59, pictures.i_breath_black_circle],
      [1, square, 60, pictures.i_breath_black_square],
      [2, circular, 61, pictures.i_breath_circle],
      [3, square, 62, pictures.i_breath_square],
    ],
  },
  {
    title: 'card_stopwatch',
    family: 'StopWatch',
    cards: [
      [3, circular, 63, pictures.i_stopWatch_black_circle],
      [0, square, 65, pictures.i_stopWatch_black_square],
      [1, circular, 66, pictures.i_stopWatch_circle],
      [2, square, 67, pictures.i_stopWatch_square],
    ],
  },
  {
    title: 'card_battery',
    family: 'Battery',
    cards: [
      [0, square, 69, pictures.i_battery_black_square],
      [1, square, 71, pictures.i_battery_square],
      [2, circular, 68, pictures.i_battery_black_circl],
      [3, circular, 70, pictures.i_battery_circle],
    ],
  },
  {
    title: 'recent_cycle_title',
    family: 'Recents',
    cards: [
      [0, circular, 73, pictures.i_recents_black_circle],
      [1, rectangle, 72, pictures.i_recents_black_rectangle],
      [2, square, 74, pictures.i_recents_black_square],
      [3, circular, 75, pictures.i_recents_circle],
      [4, square, 76, pictures.i_recents_square],
    ],
  },
  {
    title: 'topContacts',
    family: 'Contacts',
    cards: [
      [0, circular, 78, pictures.i_contacts_black_circle],
      [1, rectangle, 77, pictures.i_contacts_black_rectangle],
      [2, square, 79, pictures.i_contacts_black_square],
      [3, circular, 80, pictures.i_contacts_circle],
      [4, square, 81, pictures.i_contacts_square],
    ],
  },
  {
    title: 'card_dial',
    family: 'Dial',
    cards: [
      [0, circular, 83, pictures.i_dial_black_circle],
      [1, square, 84, pictures.i_dial_black_square],
      [2, circular, 85, pictures.i_dial_circle],
      [3, square, 86, pictures.i_dial_square],
      [4, rectangle, 82, pictures.i_dial_black_rectangle],
    ],
  },
  {
    title: 'musicControl',
    family: 'Music',
    cards: [[0, rectangle, 92, pictures.i_music_rectangle]],
  },
  {
    title: 'vital_index',
    family: 'PAI',
    cards: [[0, rectangle, 94, pictures.i_progress_black_rectangle]],
  },
  {
    title: 'cycle_title',
    family: 'Cycle',
    cards: [[0, rectangle, 96, pictures.i_periodEnds_black_rectangle]],
  },
  {
    title: 'execise',
    family: 'Sport',
    cards: [
      [0, rectangle, 87, pictures.i_black_rectangle_bg],
      [1, circular, 88, pictures.i_black_circle_bg],
      [2, square, 89, pictures.i_black_square_bg],
      [0, circular, 90, pictures.i_circle_bg],
      [0, square, 91, pictures.i_square_bg],
    ],
  },
];

const SPORT_FAMILY = 'Sport';
const OUTDOOR_RUNNING = 2;

/** A page holds one card of each. */
export const familyOf = (cardKey: string): string => cardKey.slice(0, -2);

/** All cards, in new records: a caller may change the sport of his. */
export function catalogue(strings: (key: TranslationKey) => string): QuickCardCatalogueSection[] {
  return FAMILIES.map(({ title, family, cards }, index) => ({
    key: String(index),
    index,
    title: strings(title),
    data: cards.map((card) => entryOf(family, card)),
  }));
}

/** Undefined for a card that only newer apps know. */
export function cardWithId(id: number): QuickCardCatalogueEntry | undefined {
  for (const { family, cards } of FAMILIES) {
    const card = cards.find(([, , cardId]) => cardId === id);
    if (card) return entryOf(family, card);
  }
  return undefined;
}

function entryOf(family: string, [digit, type, index, image]: Card): QuickCardCatalogueEntry {
  const sportId = family === SPORT_FAMILY ? OUTDOOR_RUNNING : 0;
  return { image, key: `${family}_${digit}`, type, index, sportId };
}

/** What the cards of a family are called. */
export const titleOfFamily = (family: string): TranslationKey | undefined =>
  FAMILIES.find((one) => one.family === family)?.title;
