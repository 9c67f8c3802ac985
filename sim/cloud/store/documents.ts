/*
 * Converts values to JSON text and back, filed under an account and a name. Loading returns
 * undefined if there is no row, and its type parameter is only a compile-time cast, so callers
 * must name the type that they saved.
 */
import type { Database } from './database';

/** Small JSON documents of an account, which are always read and written completely. */
export class Documents {
  constructor(private readonly database: Database) {}

  loadDocument<Document>(accountId: number, name: string): Document | undefined {
    const row = this.database.getRow<{ body: string }>(
      'SELECT body FROM documents WHERE account_id = ? AND name = ?',
      accountId,
      name,
    );
    return row && (JSON.parse(row.body) as Document);
  }

  saveDocument(accountId: number, name: string, document: unknown): void {
    this.database.run(
      'INSERT OR REPLACE INTO documents (account_id, name, body) VALUES (?, ?, ?)',
      accountId,
      name,
      JSON.stringify(document),
    );
  }
}
