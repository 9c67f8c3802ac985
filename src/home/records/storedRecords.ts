import type { RecordUpload } from '../../cloud/access/VmMotionMonitoringAccess';
import { reverseBytes } from '../../device/hexadecimal';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';

/** Returns the complete record as a hexadecimal string, in the format of the watch and the cloud. */
export const getRecordHexData = ({ startTime, datas }: StoredWatchRecord) => `${startTime}${datas}`;

/** Returns the start of a record as a timestamp in milliseconds. */
export const getRecordStartMs = ({ startTime }: StoredWatchRecord) =>
  Number.parseInt(reverseBytes(String(startTime)) ?? '', 16) * 1000;

export const getFileName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/**
 * Returns a unique key for a record. The ID alone isn't unique, because the phone reuses the IDs of deleted records.
 */
export const getRecordKey = ({ id, abilityId, startTime }: StoredWatchRecord) =>
  `${id} ${abilityId} ${startTime}`;

/** Returns the fields by which the phone finds a record to delete. */
export function createDeletionEntry(record: StoredWatchRecord): StoredWatchRecord {
  const devId = record.devId.toLowerCase();
  if (!record.hasGps) return { ...record, devId };
  const { id, startTime, abilityId, datas, isUpLoad, hasGps } = record;
  const fileName = getFileName(record.fileName);
  return { id, startTime, devId, abilityId, identifier: abilityId, datas, isUpLoad, hasGps, fileName };
}

/** Returns the records as one upload per watch, in the order of `macs`. */
export function createRecordUploads(
  records: readonly StoredWatchRecord[],
  macs: readonly string[],
): RecordUpload[] {
  const radix = phone.os === 'android' ? 16 : 10;
  const uploadsByMac = new Map(
    macs.map((deviceId): [string, RecordUpload] => [deviceId, { deviceId, stateList: [] }]),
  );
  for (const record of records) {
    uploadsByMac.get(record.devId.toLowerCase())?.stateList.push({
      functionId: Number.parseInt(record.abilityId, radix),
      identifier: record.abilityId,
      data: getRecordHexData(record),
    });
  }
  return [...uploadsByMac.values()].filter(({ stateList }) => stateList.length > 0);
}
