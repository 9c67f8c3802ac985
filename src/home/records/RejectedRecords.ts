import { needsNewTokens } from '../../cloud/endSession';
import { getErrorCode, isRejected } from '../../cloud/http';
import { ConsoleLog } from '../../platform/ConsoleLog';
import { ONE_DAY_MILLISECONDS } from '../../platform/dates/calendar';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { getRecordKey, getRecordStartMs } from './storedRecords';

type Records = readonly StoredWatchRecord[];
/** Sends records in one request. Fails if the cloud hasn't stored them. */
type SendRecords = (records: Records) => Promise<void>;

/** Maximum number of records in a request. */
export const MAX_BATCH_SIZE = 2000;
/** After this many rejections in a row, the cloud is probably out of order, or all records of a type are invalid. */
const MAX_REJECTIONS_IN_A_ROW = 20;
/** These codes are about the account or its session. The cloud would reject any record. */
const ACCOUNT_ERROR_CODES = [1000, 1001, 1004, 1014, 1015, 2003];
const SERVER_ERROR_CODES = [500, 2001];

/**
 * Uploads all valid records, even if there are invalid ones. The cloud rejects a complete request if one of its records
 * is invalid. Then this class sends the records again in smaller parts, until the invalid one is alone.
 */
export class RejectedRecords {
  /** Whether the cloud has accepted any records in this upload. If it hasn't, it may be out of order. */
  hasAcceptedRecords = false;
  private rejectionsInARow = 0;
  /** Keys of the records from rejected requests. Most of them are probably valid. */
  private readonly rejectedKeys = new Set<string>();
  /** Keys of the records that were rejected alone. They are sent again after the next start of the app. */
  private readonly invalidKeys = new Set<string>();

  /** Call this before an upload. It may have several batches. */
  startUpload(): void {
    this.hasAcceptedRecords = false;
    this.rejectionsInARow = 0;
  }

  /**
   * Returns the next records to upload. Those from rejected requests come last. Otherwise, they could fill each batch,
   * and the new ones would never be uploaded.
   */
  selectBatch(records: Records): StoredWatchRecord[] {
    return records
      .filter((record) => !this.invalidKeys.has(getRecordKey(record)))
      .sort((first, second) => Number(this.wasRejected(first)) - Number(this.wasRejected(second)))
      .slice(0, MAX_BATCH_SIZE);
  }

  /** Uploads the records, in several parts if necessary. Resolves to those that the cloud has stored. */
  async uploadInParts(records: Records, sendRecords: SendRecords): Promise<StoredWatchRecord[]> {
    const uploadedRecords: StoredWatchRecord[] = [];
    const sendPart: SendRecords = async (part) => {
      await sendRecords(part);
      uploadedRecords.push(...part);
    };
    if (this.hasAcceptedRecords) this.rejectionsInARow = 0;
    await this.uploadParts(
      groupBy(records, (record) => this.wasRejected(record)),
      sendPart,
    ).catch((failure) => this.log(`the remaining records wait for the next upload: ${failure}`));
    return uploadedRecords;
  }

  /** Sends each part in one request, and then splits those that were rejected. */
  private async uploadParts(parts: readonly Records[], sendPart: SendRecords): Promise<void> {
    const rejectedParts: Records[] = [];
    for (const part of parts) {
      try {
        await sendPart(part);
        this.hasAcceptedRecords = true;
        this.rejectionsInARow = 0;
      } catch (failure) {
        if (!mayBeCausedByRecord(failure, part)) throw failure;
        this.log(`the cloud has rejected ${part.length} records: ${failure}`);
        this.rejectionsInARow += 1;
        const isInvalid = part.length === 1 && this.hasAcceptedRecords && isRejected(failure);
        for (const record of part)
          (isInvalid ? this.invalidKeys : this.rejectedKeys).add(getRecordKey(record));
        if (part.length > 1) rejectedParts.push(part);
      }
    }
    for (const part of rejectedParts)
      if (this.rejectionsInARow < MAX_REJECTIONS_IN_A_ROW) await this.uploadParts(splitPart(part), sendPart);
  }

  private wasRejected(record: StoredWatchRecord): boolean {
    return this.rejectedKeys.has(getRecordKey(record));
  }

  private log(message: string): void {
    ConsoleLog._onConsoleLog('WatchDataUpload', message);
  }
}

/** Separates the types of records, because all records of a type may be invalid. Splits a single type into halves. */
function splitPart(part: Records): Records[] {
  const types = groupBy(part, ({ devId, abilityId }) => `${devId} ${abilityId}`);
  // Each half has every second record, so that valid ones are found soon, wherever the invalid ones are.
  return types.length > 1 ? types : groupBy(part, (_, index) => index % 2);
}

function groupBy(
  records: Records,
  getGroupName: (record: StoredWatchRecord, index: number) => unknown,
): Records[] {
  const groups = new Map<unknown, StoredWatchRecord[]>();
  records.forEach((record, index) => {
    const name = getGroupName(record, index);
    const group = groups.get(name) ?? [];
    group.push(record);
    groups.set(name, group);
  });
  return [...groups.values()];
}

/** Whether a request may have failed because of an invalid record. Then the cloud may accept the other records. */
function mayBeCausedByRecord(failure: unknown, records: Records): boolean {
  const code = Number(getErrorCode(failure));
  // Server errors are usually temporary. But if the cloud hasn't accepted a record for a day, it may be the cause.
  if (SERVER_ERROR_CODES.includes(code))
    return records.some((record) => getRecordStartMs(record) < Date.now() - ONE_DAY_MILLISECONDS);
  return isRejected(failure) && !needsNewTokens(code) && !ACCOUNT_ERROR_CODES.includes(code);
}
