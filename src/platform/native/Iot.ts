import { IotAppManager } from './IotAppManager';
import { IotDataStoreManager } from './IotDataStoreManager';
import { IotDevicesManager } from './IotDevicesManager';
import { IotHealthConnectManager } from './IotHealthConnectManager';
import { IotMqttManager } from './IotMqttManager';

/** The app's only way to its native layer. */
export const Iot = {
  appManager: IotAppManager.instance,
  devicesManager: IotDevicesManager.instance,
  mqttManager: IotMqttManager.instance,
  healthConnectManager: IotHealthConnectManager.instance,
  dataStoreManager: IotDataStoreManager.instance,
};
