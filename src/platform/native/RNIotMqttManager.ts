/** Settings of the push connection. `placeId` and `groupId` are values from the login response. */
export interface MqttInitConfig {
  clientId: string;
  mqttUrl: string;
  userName: string | number;
  psdToken: string;
  groupId?: unknown;
  placeId: string | number;
  userId: string;
}

/** The push connection to the cloud. "LoginEvent" with the intent "MQTT_STATUS" reports its state. */
export interface RNIotMqttManager {
  /** `config` is a `MqttInitConfig` as JSON. */
  initMqttSDK(config: string): Promise<unknown>;
  disConnectMqtt(): Promise<unknown>;
}
