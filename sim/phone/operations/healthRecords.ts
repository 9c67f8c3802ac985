/*
 * Keeps health records in the phone state, in an object keyed by record ID, and offers the
 * operations to add, read, sum up and delete them. Each change replaces the whole object through
 * `phoneState.update` instead of altering it in place.
 */
import type {
  HealthRecord,
  HealthRecordOperations,
  HealthRecordType,
} from '../../../src/platform/native/RNIotHealthConnect';
import { CommandFailureCode, OperationFailure } from '../failures';
import type { Simulation } from '../Simulation';

/** Creates the operations for records in the phone's health platform. */
export function createHealthRecordOperations({
  phoneState,
  environment,
}: Simulation): HealthRecordOperations {
  const getRecordEntries = () => Object.entries(phoneState.value.healthRecords);
  const getRecordsOfType = (type: HealthRecordType) =>
    Object.values(phoneState.value.healthRecords).filter(({ recordType }) => recordType === type);
  // Keeps the entries for which the condition is false, so callers describe what to delete. If
  // nothing matches, the records stay the same.
  const removeRecords = (shouldRemove: (record: HealthRecord, id: string) => boolean) =>
    phoneState.update({
      healthRecords: Object.fromEntries(
        getRecordEntries().filter(([id, record]) => !shouldRemove(record, id)),
      ),
    });

  return {
    insertRecords: async (records) => {
      // IDs are assigned before the update so that they can be returned in the order of the input.
      const addedEntries = records.map((record) => [environment.createId(), record] as const);
      phoneState.update({ healthRecords: Object.fromEntries([...getRecordEntries(), ...addedEntries]) });
      return addedEntries.map(([id]) => id);
    },
    readRecords: async (type) => getRecordsOfType(type),
    readRecord: async (type, id) => {
      const record = phoneState.value.healthRecords[id];
      // An ID that belongs to another type counts as missing, just like an unknown one.
      if (record?.recordType !== type)
        throw new OperationFailure(CommandFailureCode.other, 'The record does not exist');
      return record;
    },
    aggregateRecord: async (type) => {
      const records = getRecordsOfType(type);
      // Without records of this type, both count and total are 0.
      return { count: records.length, total: records.reduce((sum, { value }) => sum + value, 0) };
    },
    deleteRecordsByUuids: async (type, ids) =>
      removeRecords(({ recordType }, id) => recordType === type && ids.includes(id)),
    // Both ends of the range are included.
    deleteRecordsByTimeRange: async (type, from, to) =>
      removeRecords(({ recordType, time }) => recordType === type && time >= from && time <= to),
  };
}
