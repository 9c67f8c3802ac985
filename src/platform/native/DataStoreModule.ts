/**
 * Describes the native database, whose methods take one object of named values and return a
 * promise. The result has the type `unknown`, so a caller has to check or convert it before using
 * its fields.
 */
export type DataStoreRequest = Record<string, unknown>;

export type DataStoreMethod = (request: DataStoreRequest) => Promise<unknown>;

/** The native database for statistics from the cloud. */
export interface DataStoreModule {
  queryUserMotionRecordDetail: DataStoreMethod;
  getTrainingLoadData: DataStoreMethod;
  queryUserMotionRecordingData: DataStoreMethod;
  getUserPaiStatisticData: DataStoreMethod;
  getTodayTargetStatictisData: DataStoreMethod;
  queryUserMotionStaticDatas: DataStoreMethod;
  queryOriginalData: DataStoreMethod;
  syncData: DataStoreMethod;
  saveConditionData: DataStoreMethod;
  queryConditionData: DataStoreMethod;
}
