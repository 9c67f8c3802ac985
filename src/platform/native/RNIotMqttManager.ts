export interface MqttInitConfig {
  clientId: string;
  mqttUrl: string;
  userName: string;
  psdToken: string;
  groupId: string;
  placeId: string;
  userId: string;
}

/** The push connection. Its state arrives as "LoginEvent" with the intent "MQTT_STATUS". */
export interface RNIotMqttManager {
  /** JSON text of `MqttInitConfig`. */
  initMqttSDK(config: string): Promise<unknown>;
  disConnectMqtt(): Promise<unknown>;
}
