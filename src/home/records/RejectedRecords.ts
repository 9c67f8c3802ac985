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
/** If the cloud rejects this many requests without accepting one, it may be out of order. */
const MAX_REJECTIONS_WITHOUT_SUCCESS = 40;
/** If there are more invalid records than that, the next upload looks for the others. */
const MAX_REJECTIONS = 1000;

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

  constructor(private readonly clock: Clock) {}

  /** Excludes these records from all uploads until the next start of the app. */
  exclude(invalidRecords: Records): void {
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
    let rejectionCount = 0;
    let maxRejections = MAX_REJECTIONS_WITHOUT_SUCCESS;
    while (parts.length > 0 && rejectionCount < maxRejections) {
      const part = takeNextPart(parts, rejectionCount);
      try {
        await uploadPart(part);
        maxRejections = MAX_REJECTIONS;
      } catch (failure) {
        this.log(`the upload of ${part.length} records failed: ${failure}`);
        if (!isContentRejected(failure) && !this.isLastingServerError(failure, records)) break;
        rejectionCount += 1;
        for (const record of part) this.suspectKeys.add(getRecordKey(record));
        const middle = Math.ceil(part.length / 2);
        if (part.length === 1) invalidRecords.push(...part);
        else parts.push(part.slice(0, middle), part.slice(middle));
      }
    }
    return invalidRecords;
  }

  /** Server errors are usually temporary. But if records have waited for more than a day, one of them may be the cause. */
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

/**
 * Removes and returns the largest or the smallest part in turn. If the invalid records are next to each other, large
 * parts upload most of the others soon. If they are scattered, only small parts can be uploaded.
 */
function takeNextPart(parts: StoredWatchRecord[][], rejectionCount: number): StoredWatchRecord[] {
  parts.sort((first, second) => second.length - first.length);
  return (rejectionCount % 2 === 0 ? parts.shift() : parts.pop()) ?? [];
}
