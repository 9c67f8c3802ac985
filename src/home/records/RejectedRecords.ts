import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { isSameDay, ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { getRecordKey, getRecordStartMs } from './storedRecords';

type Records = readonly StoredWatchRecord[];
/** Uploads the records in one request. Fails if the cloud hasn't stored them. */
type SendRecords = (records: Records) => Promise<void>;

/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];
/** After this many rejections in a row, the search for valid records ends. The next upload continues it. */
const MAX_SEARCH_REJECTIONS = 30;
/** After this many rejections, an upload ends if the cloud has accepted nothing. Then it may be out of order. */
const MAX_REJECTIONS = 50;
/** A record is probably invalid if the cloud has rejected it on its own on this many days. */
const MIN_REJECTION_DAYS = 2;
/** After this many rejections in a row, the other records that are probably invalid wait until the next midnight. */
const MAX_RETRY_REJECTIONS = 5;

/**
 * Uploads all valid records, even if there are invalid ones. If a request contains an invalid record, the cloud rejects
 * the complete request. Then this class sends each type of record separately, and after that smaller and smaller
 * halves.
 */
export class RejectedRecords {
  /** Whether the cloud has accepted any records in this upload. If it hasn't, it may be out of order. */
  hasAcceptedRecords = false;
  private rejectionsInARow = 0;
  /** Whether any of the records to upload is more than a day old. */
  private hasOldRecords = false;
  /**
   * On how many days the cloud has rejected a record on its own, although it has accepted others. Contains the keys of
   * all records that were in a rejected request. For most of them, the number is 0, because they are valid.
   */
  private readonly rejectionDays = new Map<string, number>();
  /** Keys of the records that wait until midnight, with the times of their last rejections. */
  private readonly waitStartTimes = new Map<string, number>();

  constructor(private readonly clock: Clock) {}

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.hasAcceptedRecords = false;
    this.rejectionsInARow = 0;
  }

  /**
   * Returns the records to upload. Invalid ones are left out until midnight. Then they are sent again, because the
   * cloud may have rejected them by mistake. Records from rejected requests come last. Otherwise, they could fill each
   * batch, and the new records would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    const now = this.clock.now();
    return records
      .filter((record) => !isSameDay(this.waitStartTimes.get(getRecordKey(record)), now))
      .sort((first, second) => this.getRejectionDays(first) - this.getRejectionDays(second));
  }

  /** Uploads the records. Those from rejected requests are sent separately, so that they don't block the new ones. */
  async uploadInParts(records: Records, sendRecords: SendRecords): Promise<void> {
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    this.hasOldRecords = records.some((record) => getRecordStartMs(record) < oneDayAgo);
    const groups = groupBy(records, (record) => Math.min(this.getRejectionDays(record), MIN_REJECTION_DAYS));
    try {
      for (const group of groups) await this.uploadGroup(group, sendRecords);
    } catch (failure) {
      this.log(`the remaining records wait for the next upload: ${failure}`);
    }
  }

  /** Uploads the group in one request. If the cloud rejects it, sends each type of record separately. */
  private async uploadGroup(group: Records, sendRecords: SendRecords): Promise<void> {
    const [rejectedGroup] = await this.uploadEach([group], sendRecords);
    if (!rejectedGroup) return;
    const types = groupBy(rejectedGroup, ({ devId, abilityId }) => `${devId} ${abilityId}`);
    // A search takes longer if there are many records, so start with the types that have few.
    types.sort((first, second) => first.length - second.length);
    const rejectedTypes = types.length > 1 ? await this.uploadEach(types, sendRecords) : types;
    for (const type of rejectedTypes) {
      // If the cloud isn't out of order, count the rejections of each type separately.
      if (this.hasAcceptedRecords) this.rejectionsInARow = 0;
      await this.searchForValidRecords(type, sendRecords);
    }
  }

  /**
   * Sends the records of a rejected request again, in smaller and smaller halves. Records that are probably invalid are
   * sent one by one, beginning with those that were rejected least often.
   */
  private async searchForValidRecords(records: Records, sendRecords: SendRecords): Promise<void> {
    if (records.length === 1) return;
    const areInvalid = records.every((record) => this.getRejectionDays(record) >= MIN_REJECTION_DAYS);
    const maxRejections = areInvalid ? MAX_RETRY_REJECTIONS : MAX_SEARCH_REJECTIONS;
    // Each half has every second record, so that valid ones are found soon, wherever the invalid ones are.
    const parts = groupBy(records, (_, index) => (areInvalid ? index : index % 2));
    const rejectedParts = await this.uploadEach(parts, sendRecords, maxRejections);
    for (const part of rejectedParts) await this.searchForValidRecords(part, sendRecords);
  }

  /**
   * Sends each part in one request. Returns the parts that the cloud has rejected. Fails if a request has failed for
   * another reason, for example because there is no network.
   */
  private async uploadEach(
    parts: readonly Records[],
    sendRecords: SendRecords,
    maxRejections = this.hasAcceptedRecords ? Number.POSITIVE_INFINITY : MAX_REJECTIONS,
  ): Promise<Records[]> {
    const rejectedParts: Records[] = [];
    for (const part of parts) {
      if (this.rejectionsInARow >= maxRejections) break;
      try {
        await sendRecords(part);
        this.hasAcceptedRecords = true;
        this.rejectionsInARow = 0;
      } catch (failure) {
        if (!this.mayBeCausedByRecord(failure)) throw failure;
        this.log(`the cloud has rejected ${part.length} records: ${failure}`);
        this.rejectionsInARow += 1;
        this.countRejection(part, failure);
        rejectedParts.push(part);
      }
    }
    return rejectedParts;
  }

  /**
   * Lets invalid records wait until midnight. If a record was already rejected on several days, it doesn't have to be
   * rejected on its own again.
   */
  private countRejection(part: Records, failure: unknown): void {
    // `isRejected` is false for server errors. They are usually temporary, so the records may be valid.
    const isConfirmed = this.hasAcceptedRecords && isRejected(failure);
    const isSingle = part.length === 1;
    for (const key of part.map(getRecordKey)) {
      const days = this.rejectionDays.get(key) ?? 0;
      this.rejectionDays.set(key, isConfirmed && isSingle ? days + 1 : days);
      if (isConfirmed && (isSingle || days >= MIN_REJECTION_DAYS))
        this.waitStartTimes.set(key, this.clock.now());
    }
  }

  /** Whether a request may have failed because of an invalid record. Then the cloud may accept the other records. */
  private mayBeCausedByRecord(failure: unknown): boolean {
    const code = Number(getErrorCode(failure));
    // Server errors are usually temporary. But if the cloud hasn't accepted a record for a day, it may be the cause.
    if (SERVER_ERROR_CODES.includes(code)) return this.hasOldRecords;
    return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
  }

  /** Returns -1 if the record wasn't in a rejected request. */
  private getRejectionDays(record: StoredWatchRecord): number {
    return this.rejectionDays.get(getRecordKey(record)) ?? -1;
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

function groupBy(
  records: Records,
  getName: (record: StoredWatchRecord, index: number) => unknown,
): Records[] {
  const groups = new Map<unknown, StoredWatchRecord[]>();
  records.forEach((record, index) => {
    const name = getName(record, index);
    const group = groups.get(name) ?? [];
    group.push(record);
    groups.set(name, group);
  });
  return [...groups.values()];
}
