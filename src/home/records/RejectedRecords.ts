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
/**
 * After this many rejections in a row, the app stops searching for valid records of the same type. Otherwise, it would
 * send thousands of requests while the cloud is out of order.
 */
const MAX_REJECTIONS_IN_A_ROW = 30;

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
   * How often the cloud has rejected a record on its own, although it has accepted others. If this is 0, the record was
   * only rejected together with others, and is probably valid.
   */
  private readonly rejectionCounts = new Map<string, number>();
  /** Invalid records wait until the midnight after these times. */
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
    const selectedRecords = records.filter(
      (record) => !isSameDay(this.waitStartTimes.get(getRecordKey(record)), now),
    );
    return [
      ...selectedRecords.filter((record) => !this.wasRejected(record)),
      ...selectedRecords.filter((record) => this.wasRejected(record)),
    ];
  }

  /** Uploads the records. Those from rejected requests are sent separately, so that they don't block the new ones. */
  async uploadInParts(records: Records, sendRecords: SendRecords): Promise<void> {
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    this.hasOldRecords = records.some((record) => getRecordStartMs(record) < oneDayAgo);
    const groups = groupBy(records, (record) => this.wasRejected(record));
    await this.uploadGroups(groups, sendRecords).catch((failure) =>
      this.log(`the remaining records wait for the next upload: ${failure}`),
    );
  }

  private async uploadGroups(groups: readonly Records[], sendRecords: SendRecords): Promise<void> {
    for (const group of groups) {
      // If the cloud isn't out of order, count the rejections of each group separately.
      if (this.hasAcceptedRecords) this.rejectionsInARow = 0;
      await this.uploadPart(group, sendRecords);
    }
  }

  /**
   * Uploads the records in one request. If the cloud rejects it, sends them again in smaller parts. Fails if the
   * request has failed for another reason, for example because there is no network.
   */
  private async uploadPart(part: Records, sendRecords: SendRecords): Promise<void> {
    try {
      await sendRecords(part);
      this.hasAcceptedRecords = true;
      this.rejectionsInARow = 0;
    } catch (failure) {
      if (!this.mayBeCausedByRecord(failure)) throw failure;
      this.log(`the cloud has rejected ${part.length} records: ${failure}`);
      this.rejectionsInARow += 1;
      // `isRejected` is false for server errors. They are usually temporary, so the record may be valid.
      const isInvalid = part.length === 1 && this.hasAcceptedRecords && isRejected(failure);
      for (const key of part.map(getRecordKey)) {
        this.rejectionCounts.set(key, (this.rejectionCounts.get(key) ?? 0) + (isInvalid ? 1 : 0));
        if (isInvalid) this.waitStartTimes.set(key, this.clock.now());
      }
      if (part.length > 1) await this.uploadSmallerParts(part, sendRecords);
    }
  }

  /**
   * Uploads each type of record separately, and its invalid records separately from the others. If there is only one
   * such group, uploads it in two halves, or one by one if its records are invalid.
   */
  private async uploadSmallerParts(part: Records, sendRecords: SendRecords): Promise<void> {
    const isInvalid = (record: StoredWatchRecord) => this.waitStartTimes.has(getRecordKey(record));
    const groups = groupBy(part, (record) => `${record.devId} ${record.abilityId} ${isInvalid(record)}`);
    // A search takes longer if there are many records, so start with the groups that have few.
    groups.sort((first, second) => first.length - second.length);
    if (groups.length > 1) return this.uploadGroups(groups, sendRecords);
    if (part.every(isInvalid)) return this.retryInvalidRecords(part, sendRecords);
    // Each half has every second record, so that valid ones are found soon, wherever the invalid ones are.
    for (const half of groupBy(part, (_, index) => index % 2)) {
      if (this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW) await this.uploadPart(half, sendRecords);
    }
  }

  /**
   * Sends invalid records one by one, beginning with those that were rejected least often. After many rejections in a
   * row, the others wait until the next midnight.
   */
  private async retryInvalidRecords(records: Records, sendRecords: SendRecords): Promise<void> {
    const getCount = (record: StoredWatchRecord) => this.rejectionCounts.get(getRecordKey(record)) ?? 0;
    for (const record of [...records].sort((first, second) => getCount(first) - getCount(second))) {
      if (this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW) await this.uploadPart([record], sendRecords);
      else if (this.hasAcceptedRecords) this.waitStartTimes.set(getRecordKey(record), this.clock.now());
    }
  }

  /** Whether a request may have failed because of an invalid record. Then the cloud may accept the other records. */
  private mayBeCausedByRecord(failure: unknown): boolean {
    const code = Number(getErrorCode(failure));
    // Server errors are usually temporary. But if the cloud hasn't accepted a record for a day, it may be the cause.
    if (SERVER_ERROR_CODES.includes(code)) return this.hasOldRecords;
    return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
  }

  private wasRejected(record: StoredWatchRecord): boolean {
    return this.rejectionCounts.has(getRecordKey(record));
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
