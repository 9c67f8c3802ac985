/*
 * Appends report bodies as JSON text and reads those of one type back in the order of their IDs.
 * The time of receipt is stored too, but getReports returns just the parsed bodies.
 */
import type { Database } from './database';

export type ReportType = 'activation' | 'firmware update' | 'log' | 'ticket';

/** Reports that phones send to the manufacturer. The app never reads them again. */
export class Reports {
  constructor(private readonly database: Database) {}

  addReport(type: ReportType, body: unknown, receivedAt: number): void {
    this.database.run(
      'INSERT INTO reports (kind, received_at, body) VALUES (?, ?, ?)',
      type,
      receivedAt,
      JSON.stringify(body),
    );
  }

  getReports(type: ReportType): unknown[] {
    return this.database
      .getRows<{ body: string }>('SELECT body FROM reports WHERE kind = ? ORDER BY id', type)
      .map(({ body }) => JSON.parse(body));
  }
}
