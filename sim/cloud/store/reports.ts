import type { Database } from './database';

export type ReportKind = 'activation' | 'firmware update' | 'log' | 'ticket';

/** What comes in for the maker's own people: nobody asks the cloud for it again. */
export class Reports {
  constructor(private readonly database: Database) {}

  add(kind: ReportKind, body: unknown, now: number): void {
    this.database.run(
      'INSERT INTO reports (kind, received_at, body) VALUES (?, ?, ?)',
      kind,
      now,
      JSON.stringify(body),
    );
  }

  all(kind: ReportKind): unknown[] {
    return this.database
      .rows<{ body: string }>('SELECT body FROM reports WHERE kind = ? ORDER BY id', kind)
      .map(({ body }) => JSON.parse(body));
  }
}
