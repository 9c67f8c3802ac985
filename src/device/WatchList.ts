import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { isDeepEqual } from '../platform/isDeepEqual';
import { type MaybeJson, parseMaybeJson } from '../platform/native/nativeResults';
import { showToast } from '../platform/showToast';
import { WatchSetting, type WatchSettingOptions } from './WatchSetting';

interface WatchListOptions<Item> extends Omit<WatchSettingOptions<Item[]>, 'writeErrorKey' | 'isShared'> {
  mac: string;
  writeErrorKey?: TranslationKey;
  /** By which an entry is found again: its number, or what it says where the numbers are only places. */
  idOf: (item: Item) => unknown;
  /** What tells entries apart that have the same number. */
  textOf?: (item: Item) => unknown;
}

/** An entry as it stood in a list that may be outdated by now. */
export interface Entry<Item> {
  among: readonly Item[];
  place: number;
}

/**
 * A list that lives on the watch, such as contacts or alarms. The watch takes it only as a whole, and its wearer
 * changes it, too: so each change is made on the list as it is now, and finds its entry there by what it was.
 */
export class WatchList<Item extends object> extends WatchSetting<Item[]> {
  private readonly idOf: (item: Item) => unknown;
  private readonly textOf: (item: Item) => unknown;

  constructor({ idOf, textOf = () => '', ...options }: WatchListOptions<Item>) {
    super({
      writeErrorKey: 'sync_alarm_fail',
      readErrorKey: 'sync_alarm_fail',
      ...options,
      isShared: true,
    });
    this.idOf = idOf;
    this.textOf = textOf;
  }

  /** The edit may give back a text instead, which tells the user why the newest list can't be changed so. */
  override async change(edit: (items: Item[]) => Item[] | string): Promise<boolean> {
    let obstacle: string | undefined;
    const isTaken = await super.change((items) => {
      const edited = edit(items);
      obstacle = typeof edited === 'string' ? edited : undefined;
      return typeof edited === 'string' ? items : edited;
    });
    if (isTaken && obstacle) showToast(obstacle);
    return isTaken && !obstacle;
  }

  /** Changes one entry as it is now. Without a result it is deleted. */
  changeEntry(entry: Entry<Item>, edit: (now: Item) => Item | undefined): Promise<boolean> {
    return this.change((items) => {
      const now = this.find(items, entry);
      return now
        ? items.flatMap((item) => (item === now ? (edit(now) ?? []) : item))
        : Strings('entry_is_gone');
    });
  }

  /** One that is shown at the moment. Its row may be from an earlier list that had the same there. */
  entry(item: Item): Entry<Item> {
    const among = this.shown ?? [];
    const place = among.includes(item)
      ? among.indexOf(item)
      : among.findIndex((shown) => isDeepEqual(shown, item));
    return place < 0 ? { among: [item], place: 0 } : { among, place };
  }

  /** What has become of the entry. A number that only one has is enough to know it by. */
  find(items: readonly Item[], entry: Entry<Item>): Item | undefined {
    const { among, place } = entry;
    const hasItsNumber = (item: Item) => this.idOf(item) === this.idOf(among[place] as Item);
    const [first, ...others] = items.filter(hasItsNumber);
    if (others.length === 0 && among.filter(hasItsNumber).length === 1) return first;
    return this.alike(items, entry)[this.alike(among.slice(0, place), entry).length];
  }

  /** Those that can only be told from the entry by their order. */
  alike(items: readonly Item[], { among, place }: Entry<Item>): Item[] {
    const entry = among[place] as Item;
    return items.filter(
      (item) => this.idOf(item) === this.idOf(entry) && this.textOf(item) === this.textOf(entry),
    );
  }
}

/** As the native layer answers: the list itself, or JSON text of it. */
export function listIn<Item>(answer: MaybeJson<Item[]> | null | undefined): Item[] {
  const list: unknown = parseMaybeJson(answer ?? []) ?? [];
  if (!Array.isArray(list)) throw new Error('The watch did not answer with a list.');
  return list;
}
