import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { isDeepEqual } from '../platform/isDeepEqual';
import { type MaybeJson, parseMaybeJson } from '../platform/native/nativeResults';
import { showToast } from '../platform/showToast';
import { WatchSetting, type WatchSettingOptions } from './WatchSetting';

interface WatchListOptions<Item>
  extends Omit<WatchSettingOptions<Item[]>, 'writeErrorKey' | 'canChangeOnWatch'> {
  mac: string;
  writeErrorKey?: TranslationKey;
  /** By which an entry is found again: its number, or what it says where the numbers are only places. */
  getId: (item: Item) => unknown;
  /** What tells entries apart that have the same number. */
  getText?: (item: Item) => unknown;
}

/** An entry as it stood in a list that may be outdated by now. */
export interface ListEntry<Item> {
  items: readonly Item[];
  index: number;
}

/**
 * A list that lives on the watch, such as contacts or alarms. The watch takes it only as a whole, and its wearer
 * changes it, too: so each change is made on the list as it is now, and finds its entry there by what it was.
 */
export class WatchList<Item extends object> extends WatchSetting<Item[]> {
  private readonly getId: (item: Item) => unknown;
  private readonly getText: (item: Item) => unknown;

  constructor({ getId, getText = () => '', ...options }: WatchListOptions<Item>) {
    super({
      writeErrorKey: 'sync_alarm_fail',
      readErrorKey: 'sync_alarm_fail',
      ...options,
      canChangeOnWatch: true,
    });
    this.getId = getId;
    this.getText = getText;
  }

  /** The edit may give back a text instead, which tells the user why the newest list can't be changed so. */
  override async change(createNewItems: (items: Item[]) => Item[] | string): Promise<boolean> {
    let errorMessage: string | undefined;
    const isSaved = await super.change((items) => {
      const newItems = createNewItems(items);
      errorMessage = typeof newItems === 'string' ? newItems : undefined;
      return typeof newItems === 'string' ? items : newItems;
    });
    if (isSaved && errorMessage) showToast(errorMessage);
    return isSaved && !errorMessage;
  }

  /** Changes one entry as it is now. Without a result it is deleted. */
  changeEntry(
    entry: ListEntry<Item>,
    createNewItem: (currentItem: Item) => Item | undefined,
  ): Promise<boolean> {
    return this.change((items) => {
      const currentItem = this.findCurrentItem(items, entry);
      return currentItem
        ? items.flatMap((item) => (item === currentItem ? (createNewItem(currentItem) ?? []) : item))
        : Strings('entry_is_gone');
    });
  }

  /** One that is shown at the moment. Its row may be from an earlier list that had the same there. */
  createEntry(item: Item): ListEntry<Item> {
    const items = this.shownValue ?? [];
    const index = items.includes(item)
      ? items.indexOf(item)
      : items.findIndex((shownItem) => isDeepEqual(shownItem, item));
    return index < 0 ? { items: [item], index: 0 } : { items, index };
  }

  /** What has become of the entry. A number that only one has is enough to know it by. */
  findCurrentItem(items: readonly Item[], entry: ListEntry<Item>): Item | undefined {
    const { items: entryItems, index } = entry;
    const hasSameId = (item: Item) => this.getId(item) === this.getId(entryItems[index] as Item);
    const [firstMatch, ...otherMatches] = items.filter(hasSameId);
    if (otherMatches.length === 0 && entryItems.filter(hasSameId).length === 1) return firstMatch;
    return this.findEqualItems(items, entry)[this.findEqualItems(entryItems.slice(0, index), entry).length];
  }

  /** Those that can only be told from the entry by their order. */
  findEqualItems(items: readonly Item[], { items: entryItems, index }: ListEntry<Item>): Item[] {
    const entryItem = entryItems[index] as Item;
    return items.filter(
      (item) => this.getId(item) === this.getId(entryItem) && this.getText(item) === this.getText(entryItem),
    );
  }
}

/** As the native layer answers: the list itself, or JSON text of it. */
export function parseList<Item>(response: MaybeJson<Item[]> | null | undefined): Item[] {
  const list: unknown = parseMaybeJson(response ?? []) ?? [];
  if (!Array.isArray(list)) throw new Error('The watch did not answer with a list.');
  return list;
}
