import type { Database } from './database';

export type MailKind = 'code' | 'reset';

export interface Mail {
  id: number;
  email: string;
  kind: MailKind;
  /** The six digits, or the secret part of the reset address. */
  secret: string;
  sentAt: number;
  failures: number;
  used: number;
}

const COLUMNS = 'id, email, kind, secret, sent_at AS sentAt, failures, used';

/** The mails that the cloud would send. The panel beside the phone shows them. */
export class Mails {
  constructor(private readonly database: Database) {}

  send(email: string, kind: MailKind, secret: string, sentAt: number): void {
    this.database.run(
      'INSERT INTO mails (email, kind, secret, sent_at) VALUES (?, ?, ?, ?)',
      email,
      kind,
      secret,
      sentAt,
    );
  }

  latest(email: string, kind: MailKind): Mail | undefined {
    return this.database.row(
      `SELECT ${COLUMNS} FROM mails WHERE email = ? AND kind = ? ORDER BY id DESC LIMIT 1`,
      email,
      kind,
    );
  }

  withSecret(kind: MailKind, secret: string): Mail | undefined {
    return this.database.row(`SELECT ${COLUMNS} FROM mails WHERE kind = ? AND secret = ?`, kind, secret);
  }

  recent(count: number): Mail[] {
    return this.database.rows(`SELECT ${COLUMNS} FROM mails ORDER BY id DESC LIMIT ?`, count);
  }

  countFailure(id: number): void {
    this.database.run('UPDATE mails SET failures = failures + 1 WHERE id = ?', id);
  }

  markUsed(id: number): void {
    this.database.run('UPDATE mails SET used = 1 WHERE id = ?', id);
  }
}
