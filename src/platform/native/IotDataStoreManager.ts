import { getCloudBaseUrl } from '../cloudUrls';
import { TOKEN_ID_PRODUCE } from '../constants';
import { createRequestId } from '../createRequestId';
import { DataCache } from '../DataCache';
import type { StoreRequest } from './DataStoreModule';
import { nativeModules } from './modules';

const native = nativeModules.DataStoreModule;

/**
 * Adds the cloud's URL, key and a request ID to each request, because the native module may have to request the data
 * from the cloud.
 */
export const IotDataStoreManager = {
  instance: {
    queryUserMotionRecordDetail: (request: StoreRequest) =>
      native.queryUserMotionRecordDetail({ ...request, ...getCloudParams() }),
    getTrainingLoadData: (request: StoreRequest) =>
      native.getTrainingLoadData({ ...request, ...getCloudParams() }),
    queryUserMotionRecordingData: (request: StoreRequest) =>
      native.queryUserMotionRecordingData({ ...request, ...getCloudParams() }),
    getUserPaiStatisticData: (request: StoreRequest) =>
      native.getUserPaiStatisticData({ ...request, ...getCloudParams() }),
    getTodayTargetStatictisData: (request: StoreRequest) =>
      native.getTodayTargetStatictisData({ ...request, vmtoken: request.vmToken, ...getCloudParams() }),
    queryUserMotionStaticDatas: (request: StoreRequest) =>
      native.queryUserMotionStaticDatas({ ...request, vmtoken: request.vmToken, ...getCloudParams() }),
    queryOriginalData: (request: StoreRequest) =>
      native.queryOriginalData({ ...request, ...getCloudParams() }),
    saveConditionData: (request: StoreRequest) =>
      native.saveConditionData({ ...request, ...getCloudParams() }),
    queryConditionDatas: (request: StoreRequest) =>
      native.queryConditionData({ ...request, ...getCloudParams() }),
    syncData: (userId: string) => {
      const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
      return native.syncData({ jwtToken, vmtoken, userId, ...getCloudParams() });
    },
  },
};

function getCloudParams() {
  return {
    requestId: createRequestId(),
    vmkeyId: atob(TOKEN_ID_PRODUCE),
    baseUrl: getCloudBaseUrl(DataCache.getInstance().loginHost),
  };
}
