import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { getRecordKey, getRecordStartMs } from './storedRecords';

type Records = readonly StoredWatchRecord[];
/** Resolves to false if the cloud has rejected the records. Fails if the upload has to end. */
type TryUpload = (part: Records) => Promise<boolean>;

/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];
/**
 * After this many rejections in a row, the rest waits for the next upload. The number is lower while the cloud hasn't
 * accepted any records, because it may be out of order.
 */
const MAX_REJECTIONS = { beforeSuccess: 30, afterSuccess: 100 };

/** Whether the cloud has rejected the content of a request. It may still accept a part of the content. */
export function isContentRejected(failure: unknown): boolean {
  const code = Number(getErrorCode(failure));
  return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
}

/**
 * Finds the invalid records, so that they don't block the others. If a request contains one of them, the cloud rejects
 * the complete request.
 */
export class RejectedRecords {
  private readonly invalidKeys = new Set<string>();
  /** Keys of the records from rejected requests, in the order in which they will be sent again. */
  private readonly waitingKeys = new Set<string>();
  private rejectionsInARow = 0;
  private hasAcceptedRecords = false;

  constructor(private readonly clock: Clock) {}

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.rejectionsInARow = 0;
    this.hasAcceptedRecords = false;
  }

  /** Excludes invalid records from all uploads until the next start of the app. */
  exclude(invalidRecords: Records): void {
    for (const record of invalidRecords) this.invalidKeys.add(getRecordKey(record));
  }

  /** Lets a record wait until all others have been sent. */
  moveToEnd(record: StoredWatchRecord): void {
    const key = getRecordKey(record);
    this.waitingKeys.delete(key);
    this.waitingKeys.add(key);
  }

  /**
   * Returns the records that aren't excluded. Those from rejected requests come last. Otherwise, they could fill each
   * batch, and the others would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    return this.splitRecords(records.filter((record) => !this.invalidKeys.has(getRecordKey(record)))).flat();
  }

  /**
   * Uploads the records. If the cloud rejects a request, its records are sent again in smaller parts. Returns the records
   * that the cloud has rejected on their own, so they are invalid.
   */
  async uploadInParts(
    records: Records,
    uploadPart: (part: Records) => Promise<void>,
  ): Promise<StoredWatchRecord[]> {
    const invalidRecords: StoredWatchRecord[] = [];
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    const hasOldRecords = records.some((record) => getRecordStartMs(record) < oneDayAgo);

    const tryUpload: TryUpload = async (part) => {
      if (this.rejectionsInARow >= this.maxRejections) throw new Error('too many rejections');
      try {
        await uploadPart(part);
        this.rejectionsInARow = 0;
        this.hasAcceptedRecords = true;
        return true;
      } catch (failure) {
        // Server errors are usually temporary. But if records have waited for more than a day, one may be the cause.
        const isLastingServerError =
          hasOldRecords && SERVER_ERROR_CODES.includes(Number(getErrorCode(failure)));
        if (!isContentRejected(failure) && !isLastingServerError) throw failure;
        this.log(`the cloud has rejected ${part.length} records: ${failure}`);
        this.rejectionsInARow += 1;
        for (const record of part) this.waitingKeys.add(getRecordKey(record));
        const [record] = part;
        if (record && part.length === 1) {
          this.moveToEnd(record);
          // After a server error, the cloud may still accept the record in a later upload.
          if (!isLastingServerError) invalidRecords.push(record);
        }
        return false;
      }
    };

    const [newRecords, waitingRecords] = this.splitRecords(records);
    try {
      const areNewRejected = newRecords.length > 0 && !(await tryUpload(newRecords));
      if (areNewRejected) await this.uploadRejectedList(newRecords, tryUpload);
      await this.uploadList(waitingRecords, 1, tryUpload);
    } catch (failure) {
      this.log(`the upload has ended early: ${failure}`);
    }
    return invalidRecords;
  }

  private async uploadRejectedList(records: Records, tryUpload: TryUpload): Promise<void> {
    // The cloud may reject all records of a type or a watch. So first upload those of the others.
    const groups = groupByType(records);
    const rejectedGroups: StoredWatchRecord[][] = [];
    for (const group of groups) {
      const isRejected = groups.length === 1 || !(await tryUpload(group));
      if (isRejected && group.length > 1) rejectedGroups.push(group);
    }
    // Invalid records stay on the phone, so they are usually the oldest ones. So start with the newest.
    for (const group of rejectedGroups)
      await this.uploadList(group.reverse(), Math.ceil(group.length / 2), tryUpload);
  }

  private get maxRejections(): number {
    return this.hasAcceptedRecords ? MAX_REJECTIONS.afterSuccess : MAX_REJECTIONS.beforeSuccess;
  }

  /**
   * Uploads the records in their order. The first request contains `firstPartSize` of them. The parts get smaller after a
   * rejection, and larger after a success.
   */
  private async uploadList(records: Records, firstPartSize: number, tryUpload: TryUpload): Promise<void> {
    let partSize = firstPartSize;
    let start = 0;
    let rejectionsInARow = 0;
    // Stop after half of the rejections, so that another list gets its turn.
    while (start < records.length && rejectionsInARow < this.maxRejections / 2) {
      const part = records.slice(start, start + partSize);
      if (await tryUpload(part)) {
        start += part.length;
        partSize = 2 * part.length;
        rejectionsInARow = 0;
      } else {
        if (part.length === 1) start += 1;
        partSize = Math.ceil(part.length / 2);
        rejectionsInARow += 1;
      }
    }
  }

  /** Returns two lists: the records that haven't been in a rejected request, and the others. */
  private splitRecords(
    records: Records,
  ): [newRecords: StoredWatchRecord[], waitingRecords: StoredWatchRecord[]] {
    const recordsByKey = new Map(records.map((record) => [getRecordKey(record), record]));
    return [
      records.filter((record) => !this.waitingKeys.has(getRecordKey(record))),
      [...this.waitingKeys].flatMap((key) => recordsByKey.get(key) ?? []),
    ];
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/** Returns a group for each type of record of each watch. */
function groupByType(records: Records): StoredWatchRecord[][] {
  const groups = new Map<string, StoredWatchRecord[]>();
  for (const record of records) {
    const type = `${record.devId} ${record.abilityId}`;
    groups.set(type, [...(groups.get(type) ?? []), record]);
  }
  return [...groups.values()];
}
