/*
 * Stores accounts, and the identity tokens that lead to an email address, in the cloud's database.
 * Rows are read with column aliases that match `Account`, so callers get them without conversion.
 * Signing in with a token takes two steps: `findIdentityEmail` gives the address, and
 * `findByEmail` gives the account, if there is one. Passwords are stored as received, so callers
 * have to hash them first.
 */
import { randomBytes } from 'node:crypto';
import type { Database } from './database';

export interface Account {
  id: number;
  email: string;
  /** Null if the user has only signed in with Google or Apple. */
  password: string | null;
  failures: number;
  lockedUntil: number;
  /** The phone that signed in last. Only one phone at a time can use the account. */
  clientId: string;
  pushToken: string;
  timeZone: string | null;
}

/**
 * SQL results are not converted, so each column needs an alias if its name differs from the field
 * in `Account`.
 */
const COLUMNS = `id, email, password, failures, locked_until AS lockedUntil, client_id AS clientId,
  push_token AS pushToken, time_zone AS timeZone`;

export class Accounts {
  constructor(private readonly database: Database) {}

  findById(id: number): Account | undefined {
    return this.database.getRow(`SELECT ${COLUMNS} FROM accounts WHERE id = ?`, id);
  }

  /**
   * Changes the address in the same way as `addAccount`, so that case and surrounding spaces make
   * no difference.
   */
  findByEmail(email: string): Account | undefined {
    return this.database.getRow(
      `SELECT ${COLUMNS} FROM accounts WHERE email = ?`,
      email.trim().toLowerCase(),
    );
  }

  /**
   * Throws if the address already has an account, because the column is unique. The new row is
   * read again to include the defaults of the schema, such as 0 failures and an empty client ID.
   */
  addAccount(email: string, passwordHash: string | null): Account {
    const { id } = this.database.run(
      'INSERT INTO accounts (email, password, push_token) VALUES (?, ?, ?)',
      email.trim().toLowerCase(),
      passwordHash,
      randomBytes(24).toString('hex'),
    );
    const account = this.findById(id);
    if (!account) throw new Error('the account was not saved');
    return account;
  }

  /**
   * Merges the changes into the current row and writes all columns that can change. Fields that
   * are not passed keep their values, and an unknown ID changes nothing.
   */
  update(id: number, changes: Partial<Omit<Account, 'id' | 'email'>>): void {
    const current = this.findById(id);
    if (!current) return;
    const updated = { ...current, ...changes };
    this.database.run(
      `UPDATE accounts SET password = ?, failures = ?, locked_until = ?, client_id = ?, push_token = ?,
        time_zone = ? WHERE id = ?`,
      updated.password,
      updated.failures,
      updated.lockedUntil,
      updated.clientId,
      updated.pushToken,
      updated.timeZone,
      id,
    );
  }

  /** Stores a token that Google or Apple has issued for an email address. */
  addIdentityToken(token: string, provider: string, email: string): void {
    this.database.run(
      'INSERT INTO identities (token, provider, email) VALUES (?, ?, ?)',
      token,
      provider,
      email,
    );
  }

  /**
   * The provider must match, too. A token that was stored for one provider is not found for
   * another.
   */
  findIdentityEmail(token: string, provider: string): string | undefined {
    return this.database.getRow<{ email: string }>(
      'SELECT email FROM identities WHERE token = ? AND provider = ?',
      token,
      provider,
    )?.email;
  }
}
