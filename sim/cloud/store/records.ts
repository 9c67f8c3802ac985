import { RecordType } from '../recordTypes';
import type { Database } from './database';

export interface NewRecord {
  deviceId: string;
  functionId: number;
  identifier: string;
  data: string;
  /** Name of the workout's track file. */
  track?: string;
}

export interface StoredRecord {
  id: number;
  deviceId: string;
  functionId: number;
  identifier: string;
  /** Start of the record in milliseconds. */
  time: number;
  data: string;
  track: string | null;
}

export interface RecordQuery {
  functionId: number;
  /** Empty for all of the account's watches. */
  deviceId: string;
  from: number;
  /** End of the period in milliseconds. It isn't included. */
  to: number;
  /** Only for workouts: the code of the sport, as two hexadecimal digits. */
  hexSportCode?: string;
}

const COLUMNS = 'id, device_id AS deviceId, function_id AS functionId, identifier, time, data, track';

// A workout recorded by the phone belongs to no watch, so it's included for each of them.
const QUERY_CONDITION = `account_id = ? AND function_id = ? AND time >= ? AND time < ?
  AND (? = '' OR device_id = ? OR (function_id = ${RecordType.workout} AND device_id = ''))
  AND (? = '' OR lower(substr(data, 13, 2)) = ?)`;

function getQueryValues(accountId: number, query: RecordQuery) {
  const { functionId, deviceId, from, to, hexSportCode = '' } = query;
  const normalizedDeviceId = deviceId.toLowerCase();
  return [
    accountId,
    functionId,
    from,
    to,
    normalizedDeviceId,
    normalizedDeviceId,
    hexSportCode,
    hexSportCode,
  ] as const;
}

/** Returns the time of a record in milliseconds. It's at the start of the record, as little-endian Unix seconds. */
function readRecordTime(data: string): number {
  return Buffer.from(data.slice(0, 8), 'hex').readUInt32LE() * 1000;
}

/** The records of the watches, in the format in which they were uploaded. */
export class Records {
  constructor(private readonly database: Database) {}

  /** Stores records, except those that are already stored. */
  addRecords(accountId: number, records: readonly NewRecord[]): void {
    this.database.runInTransaction(() =>
      this.database.runForEachRow(
        `INSERT OR IGNORE INTO records (account_id, device_id, function_id, identifier, time, data, track)
          VALUES (?, ?, ?, ?, ?, ?, ?)`,
        records.map(({ deviceId, functionId, identifier, data, track }) => [
          accountId,
          deviceId.toLowerCase(),
          functionId,
          identifier,
          readRecordTime(data),
          data,
          track ?? null,
        ]),
      ),
    );
  }

  /** Returns one page of records, newest first. */
  getRecordPage(accountId: number, query: RecordQuery, pageSize: number, pageNumber: number): StoredRecord[] {
    return this.database.getRows(
      `SELECT ${COLUMNS} FROM records WHERE ${QUERY_CONDITION} ORDER BY time DESC, id DESC LIMIT ? OFFSET ?`,
      ...getQueryValues(accountId, query),
      pageSize,
      (pageNumber - 1) * pageSize,
    );
  }

  countRecords(accountId: number, query: RecordQuery): number {
    const values = getQueryValues(accountId, query);
    const sql = `SELECT COUNT(*) AS count FROM records WHERE ${QUERY_CONDITION}`;
    return this.database.getRow<{ count: number }>(sql, ...values)?.count ?? 0;
  }

  /** Returns all records, oldest first. */
  getRecords(accountId: number, query: RecordQuery): StoredRecord[] {
    return this.database.getRows(
      `SELECT ${COLUMNS} FROM records WHERE ${QUERY_CONDITION} ORDER BY time, id`,
      ...getQueryValues(accountId, query),
    );
  }

  /** Returns each different value with the number of its records. A year has too many records to return them all. */
  getValueCounts(accountId: number, query: RecordQuery): { data: string; count: number }[] {
    return this.database.getRows(
      `SELECT MIN(data) AS data, COUNT(*) AS count FROM records WHERE ${QUERY_CONDITION} GROUP BY substr(data, 9)`,
      ...getQueryValues(accountId, query),
    );
  }

  findWorkout(accountId: number, id: number): StoredRecord | undefined {
    return this.database.getRow(
      `SELECT ${COLUMNS} FROM records WHERE id = ? AND account_id = ? AND function_id = ${RecordType.workout}`,
      id,
      accountId,
    );
  }

  findRecord(
    accountId: number,
    deviceId: string,
    functionId: number,
    data: string,
  ): StoredRecord | undefined {
    return this.database.getRow(
      `SELECT ${COLUMNS} FROM records WHERE account_id = ? AND device_id = ? AND function_id = ? AND data = ?`,
      accountId,
      deviceId.toLowerCase(),
      functionId,
      data,
    );
  }

  setTrack(id: number, trackFileName: string): void {
    this.database.run('UPDATE records SET track = ? WHERE id = ?', trackFileName, id);
  }
}
