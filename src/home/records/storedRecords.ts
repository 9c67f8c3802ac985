import type { RecordReport } from '../../cloud/access/VmMotionMonitoringAccess';
import { reverseBytes } from '../../device/hexadecimal';
import type { StoredWatchRecord } from '../../platform/native/phoneServices';
import { phone } from '../../platform/phone';

/** The whole record, as the watch wrote it and the cloud keeps it. */
export const getRecordHexData = ({ startTime, datas }: StoredWatchRecord) => `${startTime}${datas}`;

/** In milliseconds. */
export const getRecordStartMs = ({ startTime }: StoredWatchRecord) =>
  Number.parseInt(reverseBytes(String(startTime)) ?? '', 16) * 1000;

export const getFileName = (path: string) => path.slice(path.lastIndexOf('/') + 1);

/** Tells a record from all others, also where the store gives the key of a deleted one away again. */
export const getRecordKey = ({ id, abilityId, startTime }: StoredWatchRecord) =>
  `${id} ${abilityId} ${startTime}`;

/** By which the phone's store knows the record again. */
export function createDeletionEntry(record: StoredWatchRecord): StoredWatchRecord {
  const devId = record.devId.toLowerCase();
  if (!record.hasGps) return { ...record, devId };
  const { id, startTime, abilityId, datas, isUpLoad, hasGps } = record;
  const fileName = getFileName(record.fileName);
  return { id, startTime, devId, abilityId, identifier: abilityId, datas, isUpLoad, hasGps, fileName };
}

/** One report for each watch, in the order of `macs`. */
export function createReports(
  records: readonly StoredWatchRecord[],
  macs: readonly string[],
): RecordReport[] {
  const radix = phone.os === 'android' ? 16 : 10;
  const reports = new Map(
    macs.map((deviceId): [string, RecordReport] => [deviceId, { deviceId, stateList: [] }]),
  );
  for (const record of records) {
    reports.get(record.devId.toLowerCase())?.stateList.push({
      functionId: Number.parseInt(record.abilityId, radix),
      identifier: record.abilityId,
      data: getRecordHexData(record),
    });
  }
  return [...reports.values()].filter(({ stateList }) => stateList.length > 0);
}
