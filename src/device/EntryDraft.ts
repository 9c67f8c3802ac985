import type { ListEntry, WatchList } from './WatchList';

/**
 * One entry of a watch's list while somebody edits it, until the watch has taken it. What was sent in vain may stand
 * there all the same: the next attempt then changes that one, and makes no twin.
 */
export class EntryDraft<Item extends object> {
  /** The newest first. */
  private readonly sentEntries: ListEntry<Item>[] = [];

  constructor(
    private readonly list: WatchList<Item>,
    /** None for a new one. */
    private readonly originalEntry?: ListEntry<Item>,
  ) {}

  /** An entry that is gone is added anew. `make` gets it as it is now, and may say why there is no room for it. */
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
      sentEntry = { items: newItems, index };
      return sortItems(newItems);
    });
    if (sentEntry) this.sentEntries.unshift(sentEntry);
    return isSaved;
  }

  private findCurrentItem(items: readonly Item[]): Item | undefined {
    for (const sentEntry of this.sentEntries) {
      const savedItem = this.findSavedItem(items, sentEntry);
      if (savedItem) return savedItem;
    }
    return this.originalEntry && this.list.findCurrentItem(items, this.originalEntry);
  }

  private findSavedItem(items: readonly Item[], sentEntry: ListEntry<Item>): Item | undefined {
    const [currentMatches, sentMatches] = [
      this.list.findEqualItems(items, sentEntry),
      this.list.findEqualItems(sentEntry.items, sentEntry),
    ];
    return currentMatches.length >= sentMatches.length
      ? currentMatches[sentMatches.indexOf(sentEntry.items[sentEntry.index] as Item)]
      : undefined;
  }
}
