import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import { ConsoleLog } from '../../platform/ConsoleLog';
import type { Clock } from '../../platform/clock';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { getRecordKey, getRecordStartMs } from './storedRecords';

type Records = readonly StoredWatchRecord[];
/** Uploads a part. Resolves to false if the cloud has rejected it. Fails if the rest has to wait for the next upload. */
type TryUpload = (part: Records) => Promise<boolean>;

/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];
/**
 * After this many rejections in a row, the remaining records wait for the next upload. Until the cloud has accepted any
 * records, the limit is lower, because the cloud may be out of order.
 */
const MAX_REJECTIONS = { beforeSuccess: 30, afterSuccess: 100 };

/** Whether the cloud has rejected the content of a request. It may still accept a part of the content. */
export function isContentRejected(failure: unknown): boolean {
  const code = Number(getErrorCode(failure));
  return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
}

/**
 * Finds the invalid records, so that they don't block the others. If a request contains one of them, the cloud rejects
 * the complete request. So this class then sends each type of record separately, and after that smaller and smaller parts.
 */
export class RejectedRecords {
  private readonly invalidKeys = new Set<string>();
  /** Keys of the records that were in a rejected request. They are sent after all others, in this order. */
  private readonly rejectedKeys = new Set<string>();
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
    // The cloud has accepted a part of the batch, so start counting the rejections again for the next batch.
    this.rejectionsInARow = 0;
    for (const record of invalidRecords) this.invalidKeys.add(getRecordKey(record));
  }

  /** Call this after a rejection. The next uploads send the record after all others. */
  moveToEnd(record: StoredWatchRecord): void {
    const key = getRecordKey(record);
    this.rejectedKeys.delete(key);
    this.rejectedKeys.add(key);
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
    /** Records that were rejected before the first success. The cloud may have been out of order then. */
    const doubtfulRecords: StoredWatchRecord[] = [];
    let hasAcceptedPart = false;
    const oneDayAgo = this.clock.now() - ONE_DAY_MILLISECONDS;
    const hasOldRecords = records.some((record) => getRecordStartMs(record) < oneDayAgo);

    const tryUpload: TryUpload = async (part) => {
      if (this.rejectionsInARow >= this.maxRejections) throw new Error('too many rejections');
      try {
        await uploadPart(part);
        this.rejectionsInARow = 0;
        this.hasAcceptedRecords = true;
        hasAcceptedPart = true;
        return true;
      } catch (failure) {
        // Server errors are usually temporary. But if a record is more than a day old, it may be the cause.
        const isLastingServerError =
          hasOldRecords && SERVER_ERROR_CODES.includes(Number(getErrorCode(failure)));
        if (!isContentRejected(failure) && !isLastingServerError) throw failure;
        this.log(`the cloud has rejected ${part.length} records: ${failure}`);
        this.rejectionsInARow += 1;
        for (const record of part) this.moveToEnd(record);
        // After a server error, the cloud may still accept the record in a later upload.
        if (part.length === 1 && !isLastingServerError)
          (hasAcceptedPart ? invalidRecords : doubtfulRecords).push(...part);
        return false;
      }
    };

    const [newRecords, rejectedRecords] = this.splitRecords(records);
    try {
      const rejectedGroups = await uploadNewRecords(newRecords, tryUpload);
      // Before the search in these groups, send the records from earlier uploads. Otherwise, each upload could reach the
      // limit of rejections because of new invalid records, and would never get to the earlier ones.
      for (const group of groupByWatchAndType(rejectedRecords))
        if (!(await tryUpload(group)) && group.length > 1)
          await this.uploadInAdaptiveParts(group, 1, tryUpload);
      // Invalid records stay on the phone, so they are usually the oldest ones. So start with the newest.
      for (const group of rejectedGroups)
        await this.uploadInAdaptiveParts(group.reverse(), Math.ceil(group.length / 2), tryUpload);
      if (hasAcceptedPart) await this.uploadInAdaptiveParts(doubtfulRecords, 1, tryUpload);
    } catch (failure) {
      this.log(`the upload has ended early: ${failure}`);
    }
    return invalidRecords;
  }

  private get maxRejections(): number {
    return this.hasAcceptedRecords ? MAX_REJECTIONS.afterSuccess : MAX_REJECTIONS.beforeSuccess;
  }

  /**
   * Uploads the records in their order. The first request contains `firstPartSize` of them. The parts get smaller after a
   * rejection, and larger after a success.
   */
  private async uploadInAdaptiveParts(
    records: Records,
    firstPartSize: number,
    tryUpload: TryUpload,
  ): Promise<void> {
    let partSize = firstPartSize;
    let start = 0;
    let groupRejectionsInARow = 0;
    // Stop at half of the limit, so that the other groups get their turn.
    while (start < records.length && groupRejectionsInARow < this.maxRejections / 2) {
      const part = records.slice(start, start + partSize);
      if (await tryUpload(part)) {
        start += part.length;
        partSize = 2 * part.length;
        groupRejectionsInARow = 0;
      } else {
        if (part.length === 1) start += 1;
        partSize = Math.ceil(part.length / 2);
        groupRejectionsInARow += 1;
      }
    }
  }

  /** Returns two lists: the records that haven't been in a rejected request, and the others in the order of their keys. */
  private splitRecords(
    records: Records,
  ): [newRecords: StoredWatchRecord[], rejectedRecords: StoredWatchRecord[]] {
    const positions = new Map([...this.rejectedKeys].map((key, index) => [key, index]));
    const getPosition = (record: StoredWatchRecord) => positions.get(getRecordKey(record)) ?? -1;
    return [
      records.filter((record) => getPosition(record) === -1),
      records
        .filter((record) => getPosition(record) >= 0)
        .sort((first, second) => getPosition(first) - getPosition(second)),
    ];
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/**
 * Uploads the records in one request. If the cloud rejects it, sends a request for each type. Returns the groups in which
 * the invalid records still have to be found.
 */
async function uploadNewRecords(records: Records, tryUpload: TryUpload): Promise<StoredWatchRecord[][]> {
  if (records.length === 0 || (await tryUpload(records))) return [];
  const groups = groupByWatchAndType(records);
  const rejectedGroups: StoredWatchRecord[][] = [];
  for (const group of groups) {
    // If there is only one group, the cloud has just rejected it.
    if (groups.length === 1 || !(await tryUpload(group))) rejectedGroups.push(group);
  }
  return rejectedGroups.filter((group) => group.length > 1);
}

/** Returns a group for each type of record of each watch. */
function groupByWatchAndType(records: Records): StoredWatchRecord[][] {
  const groups = new Map<string, StoredWatchRecord[]>();
  for (const record of records) {
    const type = `${record.devId} ${record.abilityId}`;
    groups.set(type, [...(groups.get(type) ?? []), record]);
  }
  return [...groups.values()];
}
