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

interface Rejection {
  readonly time: number;
  /** Whether the cloud has rejected a request with only this record, although it had accepted others. */
  readonly isInvalid: boolean;
}

/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];
/** After this many rejections in a row, the rest of a group waits for the next upload. */
const MAX_REJECTIONS_IN_A_ROW = 40;

/**
 * Uploads all valid records, even if there are invalid ones. If a request contains an invalid record, the cloud rejects
 * the complete request. Then this class sends each type of record separately, and after that smaller and smaller halves.
 */
export class RejectedRecords {
  /** Whether the cloud has accepted any records in this upload. If it hasn't, it may be out of order. */
  hasAcceptedRecords = false;
  private rejectionsInARow = 0;
  /** Whether the phone has records that are more than a day old. */
  private hasOldRecords = false;
  /** The latest rejection of each record, by the record's key. */
  private readonly rejections = new Map<string, Rejection>();

  constructor(private readonly clock: Clock) {}

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.hasAcceptedRecords = false;
    this.rejectionsInARow = 0;
  }

  /**
   * Returns the records for the next batch. Invalid ones are left out until midnight. Then they are sent again, because
   * the cloud may have been out of order. Other records from rejected requests come last. Otherwise, they could fill each
   * batch, and the others would never be uploaded.
   */
  selectForUpload(records: Records): StoredWatchRecord[] {
    const now = this.clock.now();
    this.hasOldRecords = records.some((record) => getRecordStartMs(record) < now - ONE_DAY_MILLISECONDS);
    const getRejectionTime = (record: StoredWatchRecord) => this.getRejection(record)?.time ?? 0;
    return records
      .filter((record) => !this.getRejection(record)?.isInvalid || !isSameDay(getRejectionTime(record), now))
      .sort((first, second) => getRejectionTime(first) - getRejectionTime(second));
  }

  /** Uploads the records. Those from rejected requests are sent separately, so that they don't block the others. */
  async uploadInParts(records: Records, sendRecords: SendRecords): Promise<void> {
    const groups = groupBy(records, (record) => this.getRejection(record)?.isInvalid);
    await this.uploadGroups(groups, sendRecords);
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

  /** Uploads the records in one request. If the cloud rejects it, uploads each type, and then smaller halves. */
  private async uploadPart(part: Records, sendRecords: SendRecords): Promise<void> {
    if (this.rejectionsInARow >= MAX_REJECTIONS_IN_A_ROW) throw new Error('too many rejections');
    try {
      await sendRecords(part);
      this.hasAcceptedRecords = true;
      this.rejectionsInARow = 0;
    } catch (failure) {
      const isServerError = SERVER_ERROR_CODES.includes(Number(getErrorCode(failure)));
      // Server errors are usually temporary. But if there are old records, one of them may be the cause.
      if (isServerError ? !this.hasOldRecords : !isContentRejected(failure)) throw failure;
      this.log(`the cloud has rejected ${part.length} records: ${failure}`);
      this.rejectionsInARow += 1;
      const isInvalid = part.length === 1 && this.hasAcceptedRecords && !isServerError;
      const rejection = { time: this.clock.now(), isInvalid };
      for (const record of part) this.rejections.set(getRecordKey(record), rejection);
      if (part.length === 1) return;
      const types = groupBy(part, ({ devId, abilityId }) => `${devId} ${abilityId}`);
      if (types.length > 1) return this.uploadGroups(types, sendRecords);
      // Each half has every second record, so that valid ones are found soon, wherever the invalid ones are.
      for (const half of groupBy(part, (_, index) => index % 2)) await this.uploadPart(half, sendRecords);
    }
  }

  private getRejection(record: StoredWatchRecord): Rejection | undefined {
    return this.rejections.get(getRecordKey(record));
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/** Whether the cloud has rejected the content of a request. It may still accept a part of the content. */
function isContentRejected(failure: unknown): boolean {
  const code = Number(getErrorCode(failure));
  return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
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
