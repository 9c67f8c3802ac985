import type { NoticeSourceName } from './noticeSources';

/** Switch for one notification source. `index` is its position in the watch's table of 256 switches. */
export interface IosNotifyItem {
  source: NoticeSourceName;
  index: number;
  switchValue: boolean;
}

const OTHERS_INDEX = 255;
const ALWAYS_OFF_INDEX = 254;

const switchIndexes: readonly (readonly [source: NoticeSourceName, index: number])[] = [
  ['watchmanager', 7],
  ['sms', 0],
  ['whatsapp', 8],
  ['snapchat', 9],
  ['whatsapp_business', 10],
  ['truecaller', 11],
  ['telegram', 12],
  ['messenger', 13],
  ['imo', 14],
  ['callapp', 15],
  ['livetalk', 16],
  ['facebook', 17],
  ['instagram', 18],
  ['line', 20],
  ['discord', 21],
  ['google_voice', 22],
  ['google_mail', 27],
  ['outlook', 29],
  ['apple_health', 41],
  ['other', OTHERS_INDEX],
];

/** Returns the rows with their values from the watch's table. */
export const parseSwitchTable = (table: readonly (number | string)[]): IosNotifyItem[] =>
  switchIndexes.map(([source, index]) => ({ source, index, switchValue: Number(table[index]) === 1 }));

/**
 * Returns the complete table for the watch, with the last switch first. Switches without a row have the value of the
 * row "other".
 */
export function encodeSwitchTable(items: readonly IosNotifyItem[]): string {
  const switchValues = new Map(items.map(({ index, switchValue }) => [index, switchValue]));
  switchValues.set(ALWAYS_OFF_INDEX, false);
  return Array.from({ length: 256 }, (_, position) =>
    (switchValues.get(255 - position) ?? switchValues.get(OTHERS_INDEX)) ? '1' : '0',
  ).join('');
}
