import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { getRecordKey, getRecordStartMs } from './storedRecords';

type Records = readonly StoredWatchRecord[];

/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];
/** After this many rejections in a row, the cloud may be out of order. Then the rest waits for the next upload. */
const MAX_REJECTIONS_IN_A_ROW = 20;
/** After this many rejections in a row, the rest of a group waits for the next upload, so that it doesn't block others. */
const MAX_REJECTIONS_PER_GROUP = 15;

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
  /**
   * For each record that was in a rejected request: the number of records in the smallest of these requests. The smaller
   * this number, the more likely the record is invalid.
   */
  private readonly rejectedSizes = new Map<string, number>();
  private rejectionsInARow = 0;

  constructor(private readonly clock: Clock) {}

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.rejectionsInARow = 0;
  }

  /**
   * Call this after a batch if the cloud has accepted a part of it, so it isn't out of order. Excludes the invalid
   * records from all uploads until the next start of the app.
   */
  finishBatch(invalidRecords: Records): void {
    this.rejectionsInARow = 0;
    for (const record of invalidRecords) this.invalidKeys.add(getRecordKey(record));
  }

  /**
   * Returns the records that aren't excluded. Those that are probably invalid come last. Otherwise, they could fill each
   * batch, and the others would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    return this.groupRecords(records.filter((record) => !this.invalidKeys.has(getRecordKey(record)))).flat();
  }

  /**
   * Uploads the records. If the cloud rejects a request, its records are sent again in halves. The next upload continues
   * the search for invalid records where this one has ended. Returns those that were found.
   */
  async uploadInParts(
    records: Records,
    uploadPart: (part: Records) => Promise<void>,
  ): Promise<StoredWatchRecord[]> {
    const invalidRecords: StoredWatchRecord[] = [];
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    const areAnyOld = records.some((record) => getRecordStartMs(record) < oneDayAgo);

    const tryUpload = async (part: Records): Promise<boolean> => {
      try {
        await uploadPart(part);
        this.rejectionsInARow = 0;
        return true;
      } catch (failure) {
        // Server errors are usually temporary. But if records have waited for more than a day, one may be the cause.
        const isLastingServerError = areAnyOld && SERVER_ERROR_CODES.includes(Number(getErrorCode(failure)));
        if (!isContentRejected(failure) && !isLastingServerError) throw failure;
        this.log(`the cloud has rejected ${part.length} records: ${failure}`);
        this.rejectionsInARow += 1;
        // After a server error, the cloud may still accept the record in the next upload.
        const isInvalid = !isLastingServerError || part.every(this.isRejectedAlone);
        if (part.length === 1 && isInvalid) invalidRecords.push(...part);
        this.saveRejection(part);
        return false;
      }
    };

    try {
      for (const group of this.groupRecords(records))
        if (this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW) await uploadGroup(group, tryUpload);
    } catch (failure) {
      this.log(`the upload has ended early: ${failure}`);
    }
    return invalidRecords;
  }

  /** Saves that a request with these records was rejected. They are then sent after the others. */
  saveRejection(part: Records): void {
    for (const record of part) {
      const size = Math.min(part.length, this.getRejectedSize(record));
      this.rejectedSizes.set(getRecordKey(record), size);
    }
  }

  private getRejectedSize(record: StoredWatchRecord): number {
    return this.rejectedSizes.get(getRecordKey(record)) ?? Number.POSITIVE_INFINITY;
  }

  private readonly isRejectedAlone = (record: StoredWatchRecord) => this.getRejectedSize(record) === 1;

  /** Returns a group for each size of a rejected request. The records that are probably valid come first. */
  private groupRecords(records: Records): StoredWatchRecord[][] {
    const groups = new Map<number, StoredWatchRecord[]>();
    for (const record of records) {
      const size = this.getRejectedSize(record);
      const group = groups.get(size);
      if (group) group.push(record);
      else groups.set(size, [record]);
    }
    return [...groups].sort(([first], [second]) => second - first).map(([, group]) => group);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/**
 * Uploads a group of records. After a rejection, sends them again in halves. Starts at both ends in turn, because invalid
 * records are often next to each other, and then block only one end.
 */
async function uploadGroup(group: Records, tryUpload: (part: Records) => Promise<boolean>): Promise<void> {
  const parts = [group];
  let rejectionsInARow = 0;
  while (parts.length > 0 && rejectionsInARow < MAX_REJECTIONS_PER_GROUP) {
    const isLast = rejectionsInARow % 2 === 0;
    const part = (isLast ? parts.pop() : parts.shift()) ?? [];
    if (await tryUpload(part)) {
      rejectionsInARow = 0;
      continue;
    }
    rejectionsInARow += 1;
    const middle = Math.ceil(part.length / 2);
    if (part.length > 1)
      parts.splice(isLast ? parts.length : 0, 0, part.slice(0, middle), part.slice(middle));
  }
}
