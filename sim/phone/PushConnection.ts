/*
 * Keeps at most one current MQTT client for the phone and turns what it reports into `LoginEvent`
 * and `UmpushEvent` events for the app. `connect` drops the previous client, waits for a new one
 * and subscribes it to the phone's topic. Since that wait can be overtaken by another call, a
 * counter decides whether a client is still current. `handleMessage` works without an open
 * connection, too.
 */
import type { MqttClient } from 'mqtt';
import type { MqttInitConfig } from '../../src/platform/native/RNIotMqttManager';
import type { Simulation } from './Simulation';

const STATUS_CONNECTED = 0;
const STATUS_DISCONNECTED = 1;

type PushMessage = { intent: string } | { tag: string };

/** The connection through which the cloud sends messages to the phone. */
export class PushConnection {
  private client: MqttClient | undefined;
  /** Changes with each `connect` and `disconnect`, so that events of an earlier connection can be ignored. */
  private connectionId = 0;

  constructor(private readonly simulation: Simulation) {}

  get isConnected(): boolean {
    return this.client?.connected === true;
  }

  async connect({ mqttUrl, clientId, userName, psdToken, placeId }: MqttInitConfig): Promise<void> {
    this.disconnect();
    // Remembers the ID that `disconnect` has just set. A different value after the await means
    // that a later call took over.
    const { connectionId } = this;
    const client = await this.simulation.environment.connectPush(mqttUrl, {
      clientId,
      username: String(userName),
      password: psdToken,
    });
    const isCurrentConnection = () => this.connectionId === connectionId;
    const emitDisconnected = () => {
      if (isCurrentConnection()) this.emitConnectionStatus(STATUS_DISCONNECTED);
    };
    // Don't remove this listener, because the client can fail even after it has ended.
    client.on('error', emitDisconnected);
    // This client was never stored in `this.client`, so no later `disconnect` could end it.
    if (!isCurrentConnection()) {
      client.end(true);
      return;
    }
    this.client = client;
    client.on('connect', () => {
      // The app hears of the connection only after the subscription has succeeded, when messages
      // can arrive.
      client.subscribe(`phones/${placeId}/${clientId}`, { qos: 1 }, (error) => {
        if (error) return;
        this.emitConnectionStatus(STATUS_CONNECTED);
        this.simulation.environment.emit('UmpushEvent', {
          category: 'INIT_TOKEN',
          message: `push-${clientId}`,
        });
      });
    });
    client.on('close', emitDisconnected);
    client.on('message', (_topic, payload) => {
      if (isCurrentConnection()) this.handleMessage(JSON.parse(payload.toString()) as PushMessage);
    });
  }

  disconnect(): void {
    // Must change before `end`, so that the resulting `close` event counts as outdated and emits
    // no status.
    this.connectionId++;
    this.client?.end(true);
    this.client = undefined;
  }

  handleMessage(message: PushMessage): void {
    if ('intent' in message) {
      this.emitLoginEvent(message.intent, STATUS_CONNECTED);
      return;
    }
    // Android wraps the content of a message.
    const payload = this.simulation.os === 'android' ? { custom: JSON.stringify(message) } : message;
    // On Android the content is encoded twice: `{ tag: 'a' }` is sent as
    // `{"custom":"{\"tag\":\"a\"}"}`.
    this.simulation.environment.emit('UmpushEvent', {
      category: 'NOTIFY_MSG',
      message: JSON.stringify(payload),
    });
  }

  private emitConnectionStatus(status: number): void {
    this.emitLoginEvent('MQTT_STATUS', status);
  }

  private emitLoginEvent(intent: string, status: number): void {
    this.simulation.environment.emit('LoginEvent', { value: JSON.stringify({ intent, status, name: '' }) });
  }
}
