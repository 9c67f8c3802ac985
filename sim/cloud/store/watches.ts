/*
 * Tracks which account a watch is bound to. Removal only fills in unbound_at and keeps the row, so
 * queries for current watches must test that it is NULL, while hasEverOwned leaves out this test
 * on purpose to find former owners too.
 */
import type { Database } from './database';

export interface AccountWatch {
  mac: string;
  pid: number;
  type: string;
  color: string;
  nickName: string;
}

/** The watches of each account, including those that were removed from it. */
export class Watches {
  constructor(private readonly database: Database) {}

  getWatches(accountId: number): AccountWatch[] {
    return this.database.getRows(
      `SELECT mac, pid, type, color, nick_name AS nickName FROM watches
        WHERE account_id = ? AND unbound_at IS NULL ORDER BY bound_at, mac`,
      accountId,
    );
  }

  findOwnerId(mac: string): number | undefined {
    return this.database.getRow<{ accountId: number }>(
      'SELECT account_id AS accountId FROM watches WHERE mac = ? AND unbound_at IS NULL',
      mac,
    )?.accountId;
  }

  hasEverOwned(accountId: number, mac: string): boolean {
    return (
      this.database.getRow('SELECT 1 FROM watches WHERE account_id = ? AND mac = ?', accountId, mac) !==
      undefined
    );
  }

  /**
   * On a conflict with a unique key, SQLite deletes the old row and inserts a new one. The
   * statement doesn't list unbound_at, so that column gets its default instead of keeping the time
   * of an earlier removal.
   */
  addWatch(accountId: number, watch: AccountWatch, boundAt: number): void {
    this.database.run(
      `INSERT OR REPLACE INTO watches (account_id, mac, pid, type, color, nick_name, bound_at)
        VALUES (?, ?, ?, ?, ?, ?, ?)`,
      accountId,
      watch.mac,
      watch.pid,
      watch.type,
      watch.color,
      watch.nickName,
      boundAt,
    );
  }

  removeWatch(accountId: number, mac: string, unboundAt: number): void {
    this.database.run(
      'UPDATE watches SET unbound_at = ? WHERE account_id = ? AND mac = ? AND unbound_at IS NULL',
      unboundAt,
      accountId,
      mac,
    );
  }
}
