/*
 * Records each mail as a row with its secret, and lets callers find it again by address or by
 * secret. The lookups don't filter on failures or use, so a caller has to check both fields itself
 * before it accepts a secret, and then record the outcome by the mail's ID.
 */
import type { Database } from './database';

export type MailType = 'code' | 'reset';

export interface Mail {
  id: number;
  email: string;
  kind: MailType;
  /** The verification code, or the secret part of the reset link. */
  secret: string;
  sentAt: number;
  failures: number;
  used: number;
}

/**
 * The aliases turn column names into the field names of Mail, since rows are returned without
 * further mapping.
 */
const COLUMNS = 'id, email, kind, secret, sent_at AS sentAt, failures, used';

/** The mails that a real cloud would send. The panel shows them. */
export class Mails {
  constructor(private readonly database: Database) {}

  addMail(email: string, type: MailType, secret: string, sentAt: number): void {
    this.database.run(
      'INSERT INTO mails (email, kind, secret, sent_at) VALUES (?, ?, ?, ?)',
      email,
      type,
      secret,
      sentAt,
    );
  }

  /**
   * The highest ID wins, not the latest sentAt, so mails sent at the same clock time still have a
   * definite order.
   */
  findLatestMail(email: string, type: MailType): Mail | undefined {
    return this.database.getRow(
      `SELECT ${COLUMNS} FROM mails WHERE email = ? AND kind = ? ORDER BY id DESC LIMIT 1`,
      email,
      type,
    );
  }

  findMailBySecret(type: MailType, secret: string): Mail | undefined {
    return this.database.getRow(`SELECT ${COLUMNS} FROM mails WHERE kind = ? AND secret = ?`, type, secret);
  }

  getRecentMails(count: number): Mail[] {
    return this.database.getRows(`SELECT ${COLUMNS} FROM mails ORDER BY id DESC LIMIT ?`, count);
  }

  incrementFailures(id: number): void {
    this.database.run('UPDATE mails SET failures = failures + 1 WHERE id = ?', id);
  }

  markAsUsed(id: number): void {
    this.database.run('UPDATE mails SET used = 1 WHERE id = ?', id);
  }
}
