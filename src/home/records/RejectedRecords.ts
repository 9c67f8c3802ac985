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
const MAX_REJECTIONS_IN_A_ROW = 30;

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
  /** Keys of all records that were in a rejected request. Most of them are valid. */
  private readonly suspectKeys = new Set<string>();
  private readonly invalidKeys = new Set<string>();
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
   * Returns the records that aren't excluded. Those from rejected requests come last. Otherwise, they could fill each
   * batch, and the others would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    const uploadableRecords = records.filter((record) => !this.invalidKeys.has(getRecordKey(record)));
    return this.separateSuspects(uploadableRecords).flat();
  }

  /**
   * Uploads the records. If the cloud rejects a request, its records are sent again in halves. Returns the records that
   * the cloud has rejected on their own, so they are probably invalid.
   */
  async uploadInParts(
    records: Records,
    uploadPart: (part: Records) => Promise<void>,
  ): Promise<StoredWatchRecord[]> {
    const parts = this.separateSuspects(records);
    const invalidRecords: StoredWatchRecord[] = [];
    while (parts.length > 0 && this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW) {
      const part = parts.shift() ?? [];
      try {
        await uploadPart(part);
        this.rejectionsInARow = 0;
      } catch (failure) {
        this.log(`the upload of ${part.length} records failed: ${failure}`);
        if (!isContentRejected(failure) && !this.isLastingServerError(failure, records)) break;
        this.rejectionsInARow += 1;
        for (const record of part) this.suspectKeys.add(getRecordKey(record));
        const middle = Math.ceil(part.length / 2);
        // Send the newer half first. Invalid records stay on the phone, so they are usually among the oldest.
        if (part.length > 1) parts.unshift(part.slice(middle), part.slice(0, middle));
        else if (isContentRejected(failure)) invalidRecords.push(...part);
      }
    }
    return invalidRecords;
  }

  /**
   * Server errors are usually temporary. But if records are older than a day, one of them may be the cause. It's sent
   * again in the next upload, because the cloud may accept it then.
   */
  private isLastingServerError(failure: unknown, records: Records): boolean {
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    const isServerError = SERVER_ERROR_CODES.includes(Number(getErrorCode(failure)));
    return isServerError && records.some((record) => getRecordStartMs(record) < oneDayAgo);
  }

  /** Returns the records in two lists: first the others, then those that were in a rejected request. */
  private separateSuspects(records: Records): StoredWatchRecord[][] {
    const isSuspect = (record: StoredWatchRecord) => this.suspectKeys.has(getRecordKey(record));
    const lists = [records.filter((record) => !isSuspect(record)), records.filter(isSuspect)];
    return lists.filter(({ length }) => length > 0);
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}
