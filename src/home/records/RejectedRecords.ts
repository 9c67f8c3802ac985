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
/** After this many rejections in a row, the rest of a group waits for the next upload. */
const MAX_REJECTIONS_IN_A_ROW = 40;
/** Halves would need more requests if there are many invalid records. */
const PARTS_PER_SPLIT = 4;

/**
 * Uploads all valid records, even if there are invalid ones. If a request contains an invalid record, the cloud rejects
 * the complete request. Then this class sends each type of record separately, and after that smaller and smaller parts.
 */
export class RejectedRecords {
  /** Whether the cloud has accepted any records in this upload. If it hasn't, it may be out of order. */
  private hasAcceptedRecords = false;
  private rejectionsInARow = 0;
  /** Whether the phone has records that are more than a day old. */
  private hasOldRecords = false;
  /** When each record was last in a rejected request. */
  private readonly rejectionTimes = new Map<string, number>();
  /** Keys of the records that the cloud has rejected on their own. */
  private readonly suspectKeys = new Set<string>();
  /** When each invalid record was excluded from the uploads. It's excluded until midnight. */
  private readonly exclusionTimes = new Map<string, number>();

  constructor(private readonly clock: Clock) {}

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.hasAcceptedRecords = false;
    this.rejectionsInARow = 0;
  }

  /**
   * Returns the records that aren't excluded. Those from rejected requests come last. Otherwise, they could fill each
   * batch, and the others would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    const now = this.clock.now();
    this.hasOldRecords = records.some((record) => getRecordStartMs(record) < now - ONE_DAY_MILLISECONDS);
    const getRejectionTime = (record: StoredWatchRecord) =>
      this.rejectionTimes.get(getRecordKey(record)) ?? 0;
    return records
      .filter((record) => !isSameDay(this.exclusionTimes.get(getRecordKey(record)), now))
      .sort((first, second) => getRejectionTime(first) - getRejectionTime(second));
  }

  /** Uploads the records. Resolves to false if the cloud seems to be out of order, so that other records should wait. */
  async uploadInParts(records: Records, sendRecords: SendRecords): Promise<boolean> {
    // Send the records from rejected requests separately, so that they don't block the new ones.
    const groups = groupBy(records, (record) => {
      const key = getRecordKey(record);
      if (this.suspectKeys.has(key)) return 'suspects';
      return this.rejectionTimes.has(key) ? 'waiting' : 'new';
    });
    await this.uploadGroups(groups, sendRecords);
    return this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW;
  }

  /**
   * Whether the record is probably invalid: the cloud has rejected it on its own before, and has accepted others in this
   * upload. After a single rejection, this isn't certain, because the cloud may have been out of order for a moment.
   */
  isProbablyInvalid(record: StoredWatchRecord): boolean {
    return this.hasAcceptedRecords && this.suspectKeys.has(getRecordKey(record));
  }

  /** Uploads one group after the other. If one fails, the next ones don't have to wait for the next upload. */
  private async uploadGroups(groups: readonly Records[], sendRecords: SendRecords): Promise<void> {
    for (const group of groups) {
      // The cloud isn't out of order, so don't count the rejections of the previous group.
      if (this.hasAcceptedRecords) this.rejectionsInARow = 0;
      await this.uploadPart(group, sendRecords).catch((failure) =>
        this.log(`some records wait for the next upload: ${failure}`),
      );
    }
  }

  /** Uploads the records in one request. If the cloud rejects it, uploads each type, and then smaller and smaller parts. */
  private async uploadPart(part: Records, sendRecords: SendRecords): Promise<void> {
    try {
      await sendRecords(part);
      this.hasAcceptedRecords = true;
      this.rejectionsInARow = 0;
    } catch (failure) {
      if (!this.isContentRejected(failure)) throw failure;
      this.log(`the cloud has rejected ${part.length} records: ${failure}`);
      this.onRejected(part);
      const types = groupBy(part, ({ devId, abilityId }) => `${devId} ${abilityId}`);
      if (types.length > 1) return this.uploadGroups(types, sendRecords);
      if (part.length === 1) return;
      // Each part has every fourth record, so that valid ones are found soon, wherever the invalid ones are.
      for (const smallerPart of groupBy(part, (_, index) => index % PARTS_PER_SPLIT))
        await this.uploadPart(smallerPart, sendRecords);
    }
  }

  /** Whether the cloud has rejected the content of a request. It may still accept a part of the content. */
  private isContentRejected(failure: unknown): boolean {
    const code = Number(getErrorCode(failure));
    // Server errors are usually temporary. But if there are old records, one of them may be the cause.
    if (SERVER_ERROR_CODES.includes(code)) return this.hasOldRecords;
    return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
  }

  private onRejected(part: Records): void {
    const now = this.clock.now();
    for (const record of part) {
      const key = getRecordKey(record);
      this.rejectionTimes.set(key, now);
      if (part.length > 1) continue;
      if (this.isProbablyInvalid(record)) this.exclusionTimes.set(key, now);
      this.suspectKeys.add(key);
    }
    this.rejectionsInARow += 1;
    if (this.rejectionsInARow >= MAX_REJECTIONS_IN_A_ROW) throw new Error('too many rejections');
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

function groupBy(
  records: Records,
  getName: (record: StoredWatchRecord, index: number) => string | number,
): Records[] {
  const groups = new Map<string | number, StoredWatchRecord[]>();
  records.forEach((record, index) => {
    const name = getName(record, index);
    const group = groups.get(name) ?? [];
    group.push(record);
    groups.set(name, group);
  });
  return [...groups.values()];
}
