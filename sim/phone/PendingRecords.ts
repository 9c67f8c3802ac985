import type { StoredWatchRecord } from '../../src/platform/native/phoneServices';
import { createTrack } from '../watch/sports';
import type { WatchRecord } from '../watch/wearer/createRecords';
import type { Simulation } from './Simulation';
import type { PendingBatch, PendingRecord } from './state';

const START_TIME_DIGITS = 8;

const IDENTIFYING_FIELDS = ['startTime', 'devId', 'abilityId', 'identifier', 'datas', 'hasGps'] as const;

const isSameRecord = (first: StoredWatchRecord, second: StoredWatchRecord) =>
  IDENTIFYING_FIELDS.every((field) => first[field] === second[field]);

/** The records that the phone has received from its watches, but not uploaded to the cloud yet. */
export class PendingRecords {
  constructor(private readonly simulation: Simulation) {}

  /** Returns the records of the current user, without those that belong to other accounts. */
  getUserRecords(): StoredWatchRecord[] {
    const { phoneState, pendingRecordsState } = this.simulation;
    return pendingRecordsState.value.batches
      .filter(({ userId }) => userId === phoneState.value.userId)
      .flatMap((batch) => batch.records.map((record) => this.toStoredRecord(batch, record)));
  }

  /** Writes the track files. Call it before `addRecords`, so that the file of a stored record always exists. */
  async writeTracks(mac: string, records: readonly WatchRecord[]): Promise<void> {
    const { files } = this.simulation.environment;
    for (const { track } of records) {
      if (track) await files.write(this.getTrackPath(mac, track.start), createTrack(track));
    }
  }

  /** Adds records, which must all have the same type. */
  addRecords(mac: string, newRecords: readonly WatchRecord[]): void {
    const { phoneState, pendingRecordsState } = this.simulation;
    const { nextId, batches } = pendingRecordsState.value;
    const records = newRecords.map(({ data, track }, index): PendingRecord => {
      const id = nextId + index;
      return track ? [id, data, track.start] : [id, data];
    });
    const batch = {
      userId: phoneState.value.userId,
      mac,
      functionId: newRecords[0]?.functionId ?? 0,
      records,
    };
    pendingRecordsState.update({ nextId: nextId + newRecords.length, batches: [...batches, batch] });
  }

  /** Removes records. A record is removed only if its fields match the stored ones. */
  removeRecords(records: readonly StoredWatchRecord[]): void {
    const removedRecordsById = new Map(records.map((record) => [Number(record.id), record]));
    const shouldRemove = (batch: PendingBatch, record: PendingRecord) => {
      const removedRecord = removedRecordsById.get(record[0]);
      return removedRecord !== undefined && isSameRecord(removedRecord, this.toStoredRecord(batch, record));
    };
    const { pendingRecordsState } = this.simulation;
    const batches = pendingRecordsState.value.batches
      .map((batch) => ({ ...batch, records: batch.records.filter((record) => !shouldRemove(batch, record)) }))
      .filter((batch) => batch.records.length > 0);
    pendingRecordsState.update({ batches });
  }

  getDocumentPath(fileName: string): string {
    return `${this.simulation.environment.files.documentsFolder}/${fileName}`;
  }

  private getTrackPath(mac: string, start: number): string {
    return this.getDocumentPath(`${mac}_${start}.txt`);
  }

  private toStoredRecord(
    { mac, functionId }: PendingBatch,
    [id, data, trackStart]: PendingRecord,
  ): StoredWatchRecord {
    const abilityId =
      this.simulation.os === 'android' ? functionId.toString(16).padStart(4, '0') : String(functionId);
    return {
      id,
      startTime: data.slice(0, START_TIME_DIGITS),
      devId: mac,
      abilityId,
      identifier: abilityId,
      datas: data.slice(START_TIME_DIGITS),
      isUpLoad: false,
      hasGps: trackStart !== undefined,
      fileName: trackStart === undefined ? '' : this.getTrackPath(mac, trackStart),
    };
  }
}
