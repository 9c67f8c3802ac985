export type StoreRequest = Record<string, unknown>;

export type StoreQuery = (request: StoreRequest) => Promise<unknown>;

/** The phone's own store of cloud statistics. */
export interface DataStoreModule {
  queryUserMotionRecordDetail: StoreQuery;
  getTrainingLoadData: StoreQuery;
  queryUserMotionRecordingData: StoreQuery;
  getUserPaiStatisticData: StoreQuery;
  getTodayTargetStatictisData: StoreQuery;
  queryUserMotionStaticDatas: StoreQuery;
  queryOriginalData: StoreQuery;
  syncData: StoreQuery;
  saveConditionData: StoreQuery;
  queryConditionData: StoreQuery;
}
