import type { DataStoreModule, StoreRequest } from '../../../src/platform/native/DataStoreModule';
import { HealthSdkStatus, type RNIotHealthConnect } from '../../../src/platform/native/RNIotHealthConnect';
import type { RNIotMqttManager } from '../../../src/platform/native/RNIotMqttManager';
import type { RouterModule } from '../../../src/platform/native/RouterModule';
import type { Services } from '../services';
import { healthRecords } from './healthRecords';

export function pushManager({ push }: Services): RNIotMqttManager {
  return {
    initMqttSDK: (config) => push.open(JSON.parse(config)),
    disConnectMqtt: async () => push.close(),
  };
}

export function healthConnect({ simulation, person }: Services): RNIotHealthConnect {
  const { phone } = simulation;
  return {
    ...healthRecords(simulation),
    isServiceBind: async () => phone.value.healthPlatform !== HealthSdkStatus.SDK_UNAVAILABLE,
    getSdkStatus: async () => phone.value.healthPlatform,
    openHealthConnectSettings: () => void person.visitPage('Health platform'),
    initialize: async () => {
      const isHealthClientReady = phone.value.healthPlatform === HealthSdkStatus.SDK_AVAILABLE;
      phone.change({ isHealthClientReady });
      return isHealthClientReady;
    },
    isInitialize: async () => phone.value.isHealthClientReady,
    openOrCloseHealthConnect: async (on) => phone.change({ isHealthWritten: on }),
    requestPermission: async (permissions) => {
      if (person.isWilling) phone.change({ healthPermissions: permissions });
      return phone.value.healthPermissions;
    },
    getGrantedPermissions: async () => phone.value.healthPermissions,
    revokeAllPermissions: async () => phone.change({ healthPermissions: [] }),
  };
}

/** Keeps the replies that screens hand it, and gives back the one for the same question. */
export function statisticsStore(): DataStoreModule {
  const replies = new Map<string, unknown>();
  const question = ({ functionId, condition, date, deviceId }: StoreRequest) =>
    [functionId, condition, date, deviceId].join('|');
  const find = async (request: StoreRequest) => replies.get(question(request)) ?? null;
  return {
    queryUserMotionRecordDetail: find,
    getTrainingLoadData: find,
    queryUserMotionRecordingData: find,
    getUserPaiStatisticData: find,
    getTodayTargetStatictisData: find,
    queryUserMotionStaticDatas: find,
    queryOriginalData: find,
    queryConditionData: find,
    syncData: async () => undefined,
    saveConditionData: async (request) => void replies.set(question(request), request.data),
  };
}

export function router({ simulation: { phone }, person, radio }: Services): RouterModule {
  return {
    launchHome: () => person.leaveApp('Home screen'),
    pushLocationServiceSetting: () =>
      void person.visitPage('Positioning', () => phone.change({ isPositioningOn: true })),
    pushOpenBluetoothSetting: () =>
      void person.visitPage('Bluetooth', () => {
        radio.forgetBrokenPairings();
        radio.switch(true);
      }),
    pushWifiSetting: () => void person.visitPage('Wi-Fi'),
  };
}
