import { IotAppManager } from './IotAppManager';
import { IotDataStoreManager } from './IotDataStoreManager';
import { IotDevicesManager } from './IotDevicesManager';
import { IotHealthConnectManager } from './IotHealthConnectManager';
import { IotMqttManager } from './IotMqttManager';

/** The app's access to all of its native modules. Other code must not use them directly. */
export const Iot = {
  appManager: IotAppManager.instance,
  devicesManager: IotDevicesManager.instance,
  mqttManager: IotMqttManager.instance,
  healthConnectManager: IotHealthConnectManager.instance,
  dataStoreManager: IotDataStoreManager.instance,
};
