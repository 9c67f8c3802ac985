import type {
  HealthRecord,
  HealthRecordOperations,
  HealthRecordType,
} from '../../../src/platform/native/RNIotHealthConnect';
import { CommandFailure, Refusal } from '../failures';
import type { Simulation } from '../Simulation';

/** The records in the phone's health platform. */
export function healthRecords({ phone, around }: Simulation): HealthRecordOperations {
  const kept = () => Object.entries(phone.value.healthRecords);
  const ofType = (type: HealthRecordType) =>
    Object.values(phone.value.healthRecords).filter(({ recordType }) => recordType === type);
  const remove = (isGone: (record: HealthRecord, id: string) => boolean) =>
    phone.change({ healthRecords: Object.fromEntries(kept().filter(([id, record]) => !isGone(record, id))) });

  return {
    insertRecords: async (records) => {
      const added = records.map((record) => [around.newId(), record] as const);
      phone.change({ healthRecords: Object.fromEntries([...kept(), ...added]) });
      return added.map(([id]) => id);
    },
    readRecords: async (type) => ofType(type),
    readRecord: async (type, id) => {
      const record = phone.value.healthRecords[id];
      if (record?.recordType !== type) throw new Refusal(CommandFailure.other, 'There is no such record');
      return record;
    },
    aggregateRecord: async (type) => {
      const records = ofType(type);
      return { count: records.length, total: records.reduce((sum, { value }) => sum + value, 0) };
    },
    deleteRecordsByUuids: async (type, ids) =>
      remove(({ recordType }, id) => recordType === type && ids.includes(id)),
    deleteRecordsByTimeRange: async (type, from, to) =>
      remove(({ recordType, time }) => recordType === type && time >= from && time <= to),
  };
}
