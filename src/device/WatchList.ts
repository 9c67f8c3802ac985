import { Strings } from '../i18n/lookup';
import type { TranslationKey } from '../i18n/registers';
import { type MaybeJson, parseMaybeJson } from '../platform/native/nativeResults';
import { showToast } from '../platform/showToast';
import { WatchSetting, type WatchSettingOptions } from './WatchSetting';

interface WatchListOptions<Item> extends Omit<WatchSettingOptions<Item[]>, 'writeErrorKey'> {
  mac: string;
  writeErrorKey?: TranslationKey;
  /** Returns what identifies an entry: its ID, or its content if the IDs are only positions. */
  getKey: (item: Item) => string;
}

/**
 * A list on the watch, e.g. of contacts or alarms. Each change starts from the current list on the watch, and finds the
 * entry there by its key. Entries with the same key are told apart by their order.
 */
export class WatchList<Item extends object> extends WatchSetting<Item[]> {
  private readonly getKey: (item: Item) => string;

  constructor({ getKey, ...options }: WatchListOptions<Item>) {
    super({ writeErrorKey: 'sync_alarm_fail', readErrorKey: 'sync_alarm_fail', ...options });
    this.getKey = getKey;
  }

  /** Changes the list. `createNewItems` may return an error message instead of a list. */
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

  /** Changes an entry that the screen shows. If `createNewItem` returns undefined, the entry is deleted. */
  changeEntry(shownItem: Item, createNewItem: (currentItem: Item) => Item | undefined): Promise<boolean> {
    const findCurrentItem = this.createFinder(shownItem);
    return this.change((items) => {
      const currentItem = findCurrentItem(items);
      return currentItem
        ? items.flatMap((item) => (item === currentItem ? (createNewItem(item) ?? []) : item))
        : Strings('entry_is_gone');
    });
  }

  /**
   * Saves an entry from an editor. It replaces the entry that the user has edited, or otherwise an entry with the same
   * key. So the user can save it again if the watch has stored it, but its response was lost. If the watch has neither,
   * `addItem` returns the list with the new entry, or an error message.
   */
  saveEntry(
    newItem: Item,
    editedItem: Item | undefined,
    addItem: (items: Item[]) => Item[] | string,
  ): Promise<boolean> {
    const findEditedItem = editedItem ? this.createFinder(editedItem) : () => undefined;
    const findSavedItem = this.createFinder(newItem);
    return this.change((items) => {
      const currentItem = findEditedItem(items) ?? findSavedItem(items);
      return currentItem ? items.map((item) => (item === currentItem ? newItem : item)) : addItem(items);
    });
  }

  /** Returns a function that finds an entry of the shown list in a newer list. */
  createFinder(shownItem: Item): (items: readonly Item[]) => Item | undefined {
    const findItemsWithSameKey = (items: readonly Item[] = []) =>
      items.filter((item) => this.getKey(item) === this.getKey(shownItem));
    const position = Math.max(0, findItemsWithSameKey(this.value).indexOf(shownItem));
    return (items) => findItemsWithSameKey(items)[position];
  }
}

/** Parses a list from the native modules, which may be JSON. */
export function parseList<Item>(response: MaybeJson<Item[]> | null | undefined): Item[] {
  const list: unknown = parseMaybeJson(response ?? []) ?? [];
  if (!Array.isArray(list)) throw new Error("The response of the watch isn't a list.");
  return list;
}
