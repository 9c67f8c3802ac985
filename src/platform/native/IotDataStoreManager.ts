/*
 * Passes requests to the native database, extended with the values that it needs to reach the
 * cloud. `getCloudParams` builds these values anew for each call, so a changed login host applies
 * from the next request. Requests are copied, so the caller's object stays as it was. The native
 * promise is returned directly, and a failure reaches the caller.
 */
import { getCloudBaseUrl } from '../cloudUrls';
import { TOKEN_ID_PRODUCE } from '../constants';
import { createRequestId } from '../createRequestId';
import { DataCache } from '../DataCache';
import type { DataStoreRequest } from './DataStoreModule';
import { nativeModules } from './modules';

const native = nativeModules.DataStoreModule;

/**
 * Adds the cloud's URL, key and a request ID to each request, because the native module may have to request the data
 * from the cloud.
 */
export const IotDataStoreManager = {
  instance: {
    // The cloud values are spread last, so they replace fields of the same name. A caller's
    // `requestId` of "mine", for example, gives way to a new ID.
    queryUserMotionRecordDetail: (request: DataStoreRequest) =>
      native.queryUserMotionRecordDetail({ ...request, ...getCloudParams() }),
    getTrainingLoadData: (request: DataStoreRequest) =>
      native.getTrainingLoadData({ ...request, ...getCloudParams() }),
    queryUserMotionRecordingData: (request: DataStoreRequest) =>
      native.queryUserMotionRecordingData({ ...request, ...getCloudParams() }),
    getUserPaiStatisticData: (request: DataStoreRequest) =>
      native.getUserPaiStatisticData({ ...request, ...getCloudParams() }),
    // The token is sent as `vmtoken` in addition to the caller's `vmToken`. If `vmToken` is
    // missing, `vmtoken` becomes undefined, even if the request had a field of that name.
    getTodayTargetStatictisData: (request: DataStoreRequest) =>
      native.getTodayTargetStatictisData({ ...request, vmtoken: request.vmToken, ...getCloudParams() }),
    queryUserMotionStaticDatas: (request: DataStoreRequest) =>
      native.queryUserMotionStaticDatas({ ...request, vmtoken: request.vmToken, ...getCloudParams() }),
    queryOriginalData: (request: DataStoreRequest) =>
      native.queryOriginalData({ ...request, ...getCloudParams() }),
    saveConditionData: (request: DataStoreRequest) =>
      native.saveConditionData({ ...request, ...getCloudParams() }),
    queryConditionDatas: (request: DataStoreRequest) =>
      native.queryConditionData({ ...request, ...getCloudParams() }),
    syncData: (userId: string) => {
      // The tokens come from the cached login at the time of the call, so the caller passes only
      // the user ID.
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
