import { SportTagType } from '../../src/device/sportTypes';
import { en } from '../../src/i18n/en';
import { formatZoneTime } from '../../src/platform/dates/worldClock';
import { worldClockDataList } from '../../src/settings/tools/clocks/worldClockDataList';
import { WORKDAYS } from './lists';

const texts: Readonly<Record<string, string>> = en;

/** What time it is in a city of the table that watch and app have in common. */
export function cityClock(id: number): string {
  const city = worldClockDataList.find((each) => each.id === id);
  return city ? `${texts[city.city]} ${formatZoneTime(city.timeSet, Date.now())}` : `City ${id}`;
}

/** The cards of a kind have ids in a row; here are the first ones. */
const CARDS: readonly (readonly [firstId: number, name: string])[] = [
  [1, 'Steps'],
  [7, 'Calories'],
  [13, 'Standing'],
  [19, 'Exercise'],
  [25, 'Heart'],
  [31, 'Oxygen'],
  [37, 'Stress'],
  [43, 'Sleep'],
  [49, 'Weather'],
  [54, 'Timer'],
  [59, 'Breathing'],
  [63, 'Stopwatch'],
  [68, 'Battery'],
  [72, 'Recent apps'],
  [77, 'Contacts'],
  [82, 'Keypad'],
  [87, 'Sport'],
  [92, 'Music'],
  [93, 'Activity'],
  [94, 'Ridizo Rurad'],
  [96, 'Cycle'],
  [97, 'Weather'],
];

export function cardName(id: number, sportId: number): string {
  if (id === 0) return 'free';
  const name = CARDS.findLast(([firstId]) => id >= firstId)?.[1] ?? `card ${id}`;
  return name === 'Sport' ? sportName(sportId) : name;
}

export function sportName(code: number): string {
  const key = Object.entries(SportTagType).find(([, tag]) => Number(tag) === code)?.[0] ?? '';
  return texts[key] ?? `Sport ${code}`;
}

const WIDGETS = ['', 'Activity', 'Heart', 'Weather', 'Sleep', 'Calls'];

export const widgetName = (id: string) => WIDGETS[Number(id)] ?? `widget ${id}`;

/** In the order in which the watch writes a week. */
const WEEK = ['Sun', 'Sat', 'Fri', 'Thu', 'Wed', 'Tue', 'Mon'];

export function daysOf(mask: string): string {
  if (!mask.includes('1')) return 'once';
  if (!mask.includes('0')) return 'every day';
  if (mask === WORKDAYS) return 'Mon to Fri';
  const days = WEEK.filter((_, place) => mask[place] === '1').reverse();
  return days.join(' ');
}
