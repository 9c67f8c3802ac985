import type { ListEntry, WatchList } from './WatchList';

/**
 * An entry of a list on the watch that the user is editing. If saving seems to fail, the watch may have stored the
 * entry anyway. The next attempt then changes that entry instead of adding a duplicate.
 */
export class EntryDraft<Item extends object> {
  /** The entries of all attempts to save, the latest first. */
  private readonly sentEntries: ListEntry<Item>[] = [];

  constructor(
    private readonly list: WatchList<Item>,
    /** Undefined for a new entry. */
    private readonly originalEntry?: ListEntry<Item>,
  ) {}

  /**
   * Saves the entry. If it no longer exists on the watch, it is added again. `createItem` gets the entry as it is on
   * the watch now. It returns the new one, or an error message, e.g. if the list is full.
   */
  async save(
    createItem: (currentItem: Item | undefined, items: readonly Item[]) => Item | string,
    sortItems = (items: Item[]) => items,
  ): Promise<boolean> {
    let sentEntry: ListEntry<Item> | undefined;
    const isSaved = await this.list.change((items) => {
      const currentItem = this.findCurrentItem(items);
      const item = createItem(currentItem, items);
      if (typeof item === 'string') return item;
      const index = currentItem ? items.indexOf(currentItem) : items.length;
      const newItems = [...items.slice(0, index), item, ...items.slice(index + 1)];
      sentEntry = { snapshot: newItems, index };
      return sortItems(newItems);
    });
    if (sentEntry) this.sentEntries.unshift(sentEntry);
    return isSaved;
  }

  /** Finds the entry as the watch has it now, either from an earlier attempt to save or from before the first one. */
  private findCurrentItem(items: readonly Item[]): Item | undefined {
    for (const sentEntry of this.sentEntries) {
      const savedItem = this.findSavedItem(items, sentEntry);
      if (savedItem) return savedItem;
    }
    return this.originalEntry && this.list.findCurrentItem(items, this.originalEntry);
  }

  /**
   * Finds the entry of an earlier attempt if the watch has stored it. Several entries may be equal. If there are now as
   * many of them as the attempt would have left, the entry is the one at the same position among them.
   */
  private findSavedItem(items: readonly Item[], sentEntry: ListEntry<Item>): Item | undefined {
    const currentMatches = this.list.findEqualItems(items, sentEntry);
    const sentMatches = this.list.findEqualItems(sentEntry.snapshot, sentEntry);
    if (currentMatches.length < sentMatches.length) return undefined;
    const sentItem = sentEntry.snapshot[sentEntry.index] as Item;
    return currentMatches[sentMatches.indexOf(sentItem)];
  }
}
