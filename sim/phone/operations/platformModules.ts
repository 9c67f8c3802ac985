/*
 * Creates the simulated modules for push messages, the health platform, stored responses and jumps
 * to system screens. Most of them read and change the shared phone state, while the response store
 * keeps its own map. Visits to the settings are started without waiting, so their changes arrive
 * after the call has returned.
 */
import type { DataStoreModule, DataStoreRequest } from '../../../src/platform/native/DataStoreModule';
import { HealthSdkStatus, type RNIotHealthConnect } from '../../../src/platform/native/RNIotHealthConnect';
import type { RNIotMqttManager } from '../../../src/platform/native/RNIotMqttManager';
import type { RouterModule } from '../../../src/platform/native/RouterModule';
import type { Services } from '../services';
import { createHealthRecordOperations } from './healthRecords';

export function createPushManager({ pushConnection }: Services): RNIotMqttManager {
  return {
    // The configuration arrives as JSON text.
    initMqttSDK: (config) => pushConnection.connect(JSON.parse(config)),
    disConnectMqtt: async () => pushConnection.disconnect(),
  };
}

export function createHealthConnect({ simulation, user }: Services): RNIotHealthConnect {
  const { phoneState } = simulation;
  return {
    ...createHealthRecordOperations(simulation),
    // A platform that is present but not ready for use still counts as bound here, whereas
    // `initialize` demands `SDK_AVAILABLE`.
    isServiceBind: async () => phoneState.value.healthPlatform !== HealthSdkStatus.SDK_UNAVAILABLE,
    getSdkStatus: async () => phoneState.value.healthPlatform,
    openHealthConnectSettings: () => void user.visitSystemSettings('Health platform'),
    initialize: async () => {
      const isHealthClientReady = phoneState.value.healthPlatform === HealthSdkStatus.SDK_AVAILABLE;
      // The result is stored because `isInitialize` reports this value and doesn't look at the
      // platform again.
      phoneState.update({ isHealthClientReady });
      return isHealthClientReady;
    },
    isInitialize: async () => phoneState.value.isHealthClientReady,
    openOrCloseHealthConnect: async (isOn) => phoneState.update({ isHealthWritten: isOn }),
    requestPermission: async (permissions) => {
      // Consent replaces the earlier list instead of adding to it. After a refusal the earlier
      // permissions remain and are returned.
      if (user.acceptsRequests) phoneState.update({ healthPermissions: permissions });
      return phoneState.value.healthPermissions;
    },
    getGrantedPermissions: async () => phoneState.value.healthPermissions,
    revokeAllPermissions: async () => phoneState.update({ healthPermissions: [] }),
  };
}

/** Creates a store for responses. Screens save a response and get it back for the same request. */
export function createStatisticsStore(): DataStoreModule {
  // Lives as long as this store, so a new store starts without responses.
  const responses = new Map<string, unknown>();
  // The function ID is part of the key, so all query methods can share one lookup. Requests that
  // differ in any of the four parts are kept apart.
  const getRequestKey = ({ functionId, condition, date, deviceId }: DataStoreRequest) =>
    [functionId, condition, date, deviceId].join('|');
  // Gives null if nothing was saved for the request.
  const findResponse = async (request: DataStoreRequest) => responses.get(getRequestKey(request)) ?? null;
  return {
    queryUserMotionRecordDetail: findResponse,
    getTrainingLoadData: findResponse,
    queryUserMotionRecordingData: findResponse,
    getUserPaiStatisticData: findResponse,
    getTodayTargetStatictisData: findResponse,
    queryUserMotionStaticDatas: findResponse,
    queryOriginalData: findResponse,
    queryConditionData: findResponse,
    syncData: async () => undefined,
    // Saving again for the same request overwrites the earlier response.
    saveConditionData: async (request) => void responses.set(getRequestKey(request), request.data),
  };
}

export function createRouter({ simulation: { phoneState }, user, bluetooth }: Services): RouterModule {
  return {
    launchHome: () => user.leaveApp('Home screen'),
    pushLocationServiceSetting: () =>
      void user.visitSystemSettings('Positioning', () => phoneState.update({ isPositioningOn: true })),
    pushOpenBluetoothSetting: () =>
      void user.visitSystemSettings('Bluetooth', () => {
        // Both steps belong to the visit: broken pairings are removed first, then Bluetooth is
        // switched on.
        bluetooth.removeBrokenPairings();
        bluetooth.setEnabled(true);
      }),
    pushWifiSetting: () => void user.visitSystemSettings('Wi-Fi'),
  };
}
