import type { NoticeSourceName } from './noticeSources';

/** `index`: the source's place in the watch's table of 256 switches. */
export interface IosNotifyItem {
  source: NoticeSourceName;
  index: number;
  switchValue: boolean;
}

const OTHERS = 255;
const ALWAYS_OFF = 254;

const places: readonly (readonly [source: NoticeSourceName, index: number])[] = [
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
  ['other', OTHERS],
];

/** The rows as they stand in the watch's table. */
export const itemsIn = (table: readonly (number | string)[]): IosNotifyItem[] =>
  places.map(([source, index]) => ({ source, index, switchValue: Number(table[index]) === 1 }));

/** The watch's whole table, its last switch first. Whatever has no row of its own follows the row "other". */
export function switchText(items: readonly IosNotifyItem[]): string {
  const isOn = new Map(items.map(({ index, switchValue }) => [index, switchValue]));
  isOn.set(ALWAYS_OFF, false);
  return Array.from({ length: 256 }, (_, place) =>
    (isOn.get(255 - place) ?? isOn.get(OTHERS)) ? '1' : '0',
  ).join('');
}
