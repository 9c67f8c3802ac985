import { SportTagType } from '../../src/device/sportTypes';
import { en } from '../../src/i18n/en';
import { formatZoneTime, getOffsetHours } from '../../src/platform/dates/worldClock';
import { worldClockDataList } from '../../src/settings/tools/clocks/worldClockDataList';
import { WORKDAYS_MASK } from './lists';

const englishTexts: Readonly<Record<string, string>> = en;

/** Returns the name of a city and its time. The watch and the app share the table of cities. */
export function formatCityTime(id: number): string {
  const city = worldClockDataList.find((entry) => entry.id === id);
  if (!city) return `City ${id}`;
  const now = Date.now();
  const offsetHours = getOffsetHours(city.zoneName, city.timeSet, now);
  return `${englishTexts[city.city]} ${formatZoneTime(offsetHours, now)}`;
}

/** Cards of the same type have consecutive IDs. This table has the first ID of each type. */
const CARD_TYPES: readonly (readonly [firstId: number, name: string])[] = [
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

export function getCardName(id: number, sportId: number): string {
  if (id === 0) return 'free';
  const name = CARD_TYPES.findLast(([firstId]) => id >= firstId)?.[1] ?? `card ${id}`;
  return name === 'Sport' ? getSportName(sportId) : name;
}

export function getSportName(code: number): string {
  const key = Object.entries(SportTagType).find(([, tag]) => Number(tag) === code)?.[0] ?? '';
  return englishTexts[key] ?? `Sport ${code}`;
}

const WIDGET_NAMES = ['', 'Activity', 'Heart', 'Weather', 'Sleep', 'Calls'];

export const getWidgetName = (id: string) => WIDGET_NAMES[Number(id)] ?? `widget ${id}`;

/** The order in which the watch encodes the days of a week. */
const WEEKDAYS = ['Sun', 'Sat', 'Fri', 'Thu', 'Wed', 'Tue', 'Mon'];

export function formatRepeatDays(dayMask: string): string {
  if (!dayMask.includes('1')) return 'once';
  if (!dayMask.includes('0')) return 'every day';
  if (dayMask === WORKDAYS_MASK) return 'Mon to Fri';
  const days = WEEKDAYS.filter((_, index) => dayMask[index] === '1').reverse();
  return days.join(' ');
}
