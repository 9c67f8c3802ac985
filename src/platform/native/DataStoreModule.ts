export type StoreRequest = Record<string, unknown>;

export type StoreQuery = (request: StoreRequest) => Promise<unknown>;

/** The native database for statistics from the cloud. */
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
