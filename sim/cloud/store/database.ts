/*
 * Opens the SQLite file of the cloud, creates its tables and offers a small set of methods for
 * running SQL. The constructor does all the preparation, in a fixed order: folder, leftover lock,
 * connection, schema. After that, the methods share this one connection, and so also its current
 * transaction. Calls are synchronous, and errors from SQLite reach the caller.
 */
import { mkdirSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { type SQLiteValue, Database as Sqlite } from 'node-sqlite3-wasm';

/**
 * Runs at each start, so every statement must also work on an existing database. `IF NOT EXISTS`
 * skips a table that is already there, even if its columns differ. Changing a column here
 * therefore has no effect on existing files. The partial index `one_owner_a_watch` lets a watch
 * have many former owners but only one current one. The unique columns of `records` prevent the
 * same data of a device from being stored twice for an account.
 */
const SCHEMA = `
CREATE TABLE IF NOT EXISTS accounts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL UNIQUE,
  password TEXT,
  failures INTEGER NOT NULL DEFAULT 0,
  locked_until INTEGER NOT NULL DEFAULT 0,
  client_id TEXT NOT NULL DEFAULT '',
  push_token TEXT NOT NULL,
  time_zone TEXT
);
CREATE TABLE IF NOT EXISTS tokens (
  digest TEXT PRIMARY KEY,
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  client_id TEXT NOT NULL,
  kind TEXT NOT NULL,
  issued_at INTEGER NOT NULL,
  revoked INTEGER NOT NULL DEFAULT 0
);
CREATE TABLE IF NOT EXISTS identities (
  token TEXT PRIMARY KEY,
  provider TEXT NOT NULL,
  email TEXT NOT NULL
);
CREATE TABLE IF NOT EXISTS mails (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  email TEXT NOT NULL,
  kind TEXT NOT NULL,
  secret TEXT NOT NULL,
  sent_at INTEGER NOT NULL,
  failures INTEGER NOT NULL DEFAULT 0,
  used INTEGER NOT NULL DEFAULT 0
);
CREATE TABLE IF NOT EXISTS documents (
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  name TEXT NOT NULL,
  body TEXT NOT NULL,
  PRIMARY KEY (account_id, name)
);
CREATE TABLE IF NOT EXISTS watches (
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  mac TEXT NOT NULL,
  pid INTEGER NOT NULL,
  type TEXT NOT NULL,
  color TEXT NOT NULL,
  nick_name TEXT NOT NULL,
  bound_at INTEGER NOT NULL,
  unbound_at INTEGER,
  PRIMARY KEY (account_id, mac)
);
CREATE UNIQUE INDEX IF NOT EXISTS one_owner_a_watch ON watches (mac) WHERE unbound_at IS NULL;
CREATE TABLE IF NOT EXISTS records (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  device_id TEXT NOT NULL,
  function_id INTEGER NOT NULL,
  identifier TEXT NOT NULL,
  time INTEGER NOT NULL,
  data TEXT NOT NULL,
  track TEXT,
  UNIQUE (account_id, device_id, function_id, data)
);
-- Has all columns that the statistics of a year need. So SQLite doesn't have to read the records themselves.
CREATE INDEX IF NOT EXISTS records_by_time_whole ON records (account_id, function_id, time, device_id, data);
DROP INDEX IF EXISTS records_by_time;
CREATE TABLE IF NOT EXISTS files (
  name TEXT PRIMARY KEY,
  type TEXT NOT NULL,
  body BLOB NOT NULL
);
CREATE TABLE IF NOT EXISTS owned_faces (
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  face_id INTEGER NOT NULL,
  added_at INTEGER NOT NULL,
  PRIMARY KEY (account_id, face_id)
);
CREATE TABLE IF NOT EXISTS custom_faces (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  account_id INTEGER NOT NULL REFERENCES accounts(id),
  pid TEXT NOT NULL,
  name TEXT NOT NULL,
  describe TEXT NOT NULL,
  tag TEXT NOT NULL,
  custom_index INTEGER NOT NULL,
  image TEXT NOT NULL,
  added_at INTEGER NOT NULL,
  UNIQUE (account_id, pid)
);
CREATE TABLE IF NOT EXISTS reports (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  kind TEXT NOT NULL,
  received_at INTEGER NOT NULL,
  body TEXT NOT NULL
);
`;

export type SqlValue = SQLiteValue | boolean;

/** The database of the cloud, which is a single file. Pass values only as parameters, never as part of the SQL. */
export class Database {
  private readonly sqlite: Sqlite;

  constructor(folder: string) {
    mkdirSync(folder, { recursive: true });
    const file = join(folder, 'cloud.sqlite');
    // If a server was killed, its lock still exists. It can be removed, because each folder has only one server.
    rmSync(`${file}.lock`, { recursive: true, force: true });
    this.sqlite = new Sqlite(file);
    this.sqlite.exec(SCHEMA);
  }

  /**
   * `id` is meaningful only after a successful INSERT. After other statements, it may still belong
   * to an earlier row. `changes` tells whether an UPDATE or DELETE has found any rows.
   */
  run(sql: string, ...values: SqlValue[]): { changes: number; id: number } {
    const { changes, lastInsertRowid } = this.sqlite.run(sql, values);
    return { changes, id: Number(lastInsertRowid) };
  }

  /**
   * `Row` is only a cast and is not checked, so the selected column names have to match its
   * fields.
   */
  getRows<Row>(sql: string, ...values: SqlValue[]): Row[] {
    return this.sqlite.all(sql, values) as Row[];
  }

  getRow<Row>(sql: string, ...values: SqlValue[]): Row | undefined {
    // Turns a null result into undefined, so that callers have to handle only one kind of missing
    // row.
    return (this.sqlite.get(sql, values) ?? undefined) as Row | undefined;
  }

  /** Runs the statement for each row. */
  runForEachRow(sql: string, rows: readonly SqlValue[][]): void {
    // Prepares the SQL once and reuses it for all rows. If a row fails, the rows before it stay
    // saved, unless the call is inside `runInTransaction`.
    const statement = this.sqlite.prepare(sql);
    try {
      for (const row of rows) statement.run(row);
    } finally {
      // A prepared statement holds memory outside of JavaScript's garbage collection, so it has to
      // be released even after an error.
      statement.finalize();
    }
  }

  /** Runs the action in a transaction. If it fails, none of its changes are saved. */
  runInTransaction<Result>(action: () => Result): Result {
    // SQLite can't nest BEGIN, so an inner call joins the outer transaction. Its changes are
    // undone only if the error also leaves the outermost action. If it is caught in between, they
    // are saved with the rest.
    if (this.sqlite.inTransaction) return action();
    this.sqlite.exec('BEGIN');
    try {
      // The action must be synchronous. If it returned a promise, COMMIT would run before the
      // promise settles.
      const result = action();
      this.sqlite.exec('COMMIT');
      return result;
    } catch (error) {
      this.sqlite.exec('ROLLBACK');
      throw error;
    }
  }

  close(): void {
    this.sqlite.close();
  }
}
