/** The place and the group come as the login gave them. */
export interface MqttInitConfig {
  clientId: string;
  mqttUrl: string;
  userName: string | number;
  psdToken: string;
  groupId?: unknown;
  placeId: string | number;
  userId: string;
}

/** The push connection. Its state arrives as "LoginEvent" with the intent "MQTT_STATUS". */
export interface RNIotMqttManager {
  /** JSON text of `MqttInitConfig`. */
  initMqttSDK(config: string): Promise<unknown>;
  disConnectMqtt(): Promise<unknown>;
}
