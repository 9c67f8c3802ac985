import { getCloudBaseUrl } from '../cloudUrls';
import { TOKEN_ID_PRODUCE } from '../constants';
import { DataCache } from '../DataCache';
import { newRequestId } from '../requestId';
import type { StoreRequest } from './DataStoreModule';
import { nativeModules } from './modules';

const native = nativeModules.DataStoreModule;

/** Every query tells the record store which cloud to ask, and on whose behalf. */
export const IotDataStoreManager = {
  instance: {
    queryUserMotionRecordDetail: (request: StoreRequest) =>
      native.queryUserMotionRecordDetail({ ...request, ...cloudContext() }),
    getTrainingLoadData: (request: StoreRequest) =>
      native.getTrainingLoadData({ ...request, ...cloudContext() }),
    queryUserMotionRecordingData: (request: StoreRequest) =>
      native.queryUserMotionRecordingData({ ...request, ...cloudContext() }),
    getUserPaiStatisticData: (request: StoreRequest) =>
      native.getUserPaiStatisticData({ ...request, ...cloudContext() }),
    getTodayTargetStatictisData: (request: StoreRequest) =>
      native.getTodayTargetStatictisData({ ...request, vmtoken: request.vmToken, ...cloudContext() }),
    queryUserMotionStaticDatas: (request: StoreRequest) =>
      native.queryUserMotionStaticDatas({ ...request, vmtoken: request.vmToken, ...cloudContext() }),
    queryOriginalData: (request: StoreRequest) => native.queryOriginalData({ ...request, ...cloudContext() }),
    saveConditionData: (request: StoreRequest) => native.saveConditionData({ ...request, ...cloudContext() }),
    queryConditionDatas: (request: StoreRequest) =>
      native.queryConditionData({ ...request, ...cloudContext() }),
    syncData: (userId: string) => {
      const { jwtToken, vmtoken } = DataCache.getInstance().autoLoginCache;
      return native.syncData({ jwtToken, vmtoken, userId, ...cloudContext() });
    },
  },
};

function cloudContext() {
  return {
    requestId: newRequestId(),
    vmkeyId: atob(TOKEN_ID_PRODUCE),
    baseUrl: getCloudBaseUrl(DataCache.getInstance().loginHost),
  };
}
