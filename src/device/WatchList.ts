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
  /** Returns what identifies an entry: its ID, or its content if the IDs are only positions. */
  getId: (item: Item) => unknown;
  /** Returns what distinguishes entries with the same ID. */
  getText?: (item: Item) => unknown;
}

/** An entry, with the list in which it was shown. That list may be outdated by now. */
export interface ListEntry<Item> {
  snapshot: readonly Item[];
  index: number;
}

/**
 * A list on the watch, e.g. of contacts or alarms. The watch accepts only complete lists, and the user can also change
 * them on the watch. So each change starts from the current list on the watch, and finds the entry there by its earlier
 * content.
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

  /** Changes the list. `createNewItems` may return an error message instead of a list, e.g. if the list is full. */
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

  /** Changes an entry in the current list. If `createNewItem` returns undefined, the entry is deleted. */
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

  /** Creates an entry for an item that the screen shows. The item may be from an earlier list with the same content. */
  createEntry(item: Item): ListEntry<Item> {
    const snapshot = this.shownValue ?? [];
    const index = snapshot.includes(item)
      ? snapshot.indexOf(item)
      : snapshot.findIndex((shownItem) => isDeepEqual(shownItem, item));
    return index < 0 ? { snapshot: [item], index: 0 } : { snapshot, index };
  }

  /** Finds the entry in a newer list. An ID is enough if only one entry has it. */
  findCurrentItem(items: readonly Item[], entry: ListEntry<Item>): Item | undefined {
    const { snapshot, index } = entry;
    const hasSameId = (item: Item) => this.getId(item) === this.getId(snapshot[index] as Item);
    const [firstMatch, ...otherMatches] = items.filter(hasSameId);
    if (otherMatches.length === 0 && snapshot.filter(hasSameId).length === 1) return firstMatch;
    // Equal entries differ only in their order. So return the one with the same number of equal entries before it.
    const equalItemsBefore = this.findEqualItems(snapshot.slice(0, index), entry);
    return this.findEqualItems(items, entry)[equalItemsBefore.length];
  }

  /** Returns the items that differ from the entry only in their position. */
  findEqualItems(items: readonly Item[], { snapshot, index }: ListEntry<Item>): Item[] {
    const entryItem = snapshot[index] as Item;
    return items.filter(
      (item) => this.getId(item) === this.getId(entryItem) && this.getText(item) === this.getText(entryItem),
    );
  }
}

/** Parses a list from the native modules, which may be JSON. */
export function parseList<Item>(response: MaybeJson<Item[]> | null | undefined): Item[] {
  const list: unknown = parseMaybeJson(response ?? []) ?? [];
  if (!Array.isArray(list)) throw new Error("The response of the watch isn't a list.");
  return list;
}
