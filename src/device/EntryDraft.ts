import type { Entry, WatchList } from './WatchList';

/**
 * One entry of a watch's list while somebody edits it, until the watch has taken it. What was sent in vain may stand
 * there all the same: the next attempt then changes that one, and makes no twin.
 */
export class EntryDraft<Item extends object> {
  /** The newest first. */
  private readonly attempts: Entry<Item>[] = [];

  constructor(
    private readonly list: WatchList<Item>,
    /** None for a new one. */
    private readonly original?: Entry<Item>,
  ) {}

  /** An entry that is gone is added anew. `make` gets it as it is now, and may say why there is no room for it. */
  async save(
    make: (now: Item | undefined, items: readonly Item[]) => Item | string,
    tidy = (items: Item[]) => items,
  ): Promise<boolean> {
    let attempt: Entry<Item> | undefined;
    const isTaken = await this.list.change((items) => {
      const now = this.entryIn(items);
      const item = make(now, items);
      if (typeof item === 'string') return item;
      const place = now ? items.indexOf(now) : items.length;
      const among = [...items.slice(0, place), item, ...items.slice(place + 1)];
      attempt = { among, place };
      return tidy(among);
    });
    if (attempt) this.attempts.unshift(attempt);
    return isTaken;
  }

  private entryIn(items: readonly Item[]): Item | undefined {
    for (const attempt of this.attempts) {
      const arrived = this.arrivedIn(items, attempt);
      if (arrived) return arrived;
    }
    return this.original && this.list.find(items, this.original);
  }

  private arrivedIn(items: readonly Item[], attempt: Entry<Item>): Item | undefined {
    const [now, then] = [this.list.alike(items, attempt), this.list.alike(attempt.among, attempt)];
    return now.length >= then.length ? now[then.indexOf(attempt.among[attempt.place] as Item)] : undefined;
  }
}
