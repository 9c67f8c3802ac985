import type { MqttClient } from 'mqtt';
import type { MqttInitConfig } from '../../src/platform/native/RNIotMqttManager';
import type { Simulation } from './Simulation';

const STATUS_CONNECTED = 0;
const STATUS_DISCONNECTED = 1;

type PushMessage = { intent: string } | { tag: string };

/** The line on which the cloud calls the phone. */
export class PushConnection {
  private client: MqttClient | undefined;
  /** Changes whenever the line is opened or closed: what belongs to an earlier one comes too late. */
  private connectionId = 0;

  constructor(private readonly simulation: Simulation) {}

  get isConnected(): boolean {
    return this.client?.connected === true;
  }

  async connect({ mqttUrl, clientId, userName, psdToken, placeId }: MqttInitConfig): Promise<void> {
    this.disconnect();
    const { connectionId } = this;
    const client = await this.simulation.environment.connectPush(mqttUrl, {
      clientId,
      username: String(userName),
      password: psdToken,
    });
    const isCurrent = () => this.connectionId === connectionId;
    const reportDisconnect = () => {
      if (isCurrent()) this.emitStatus(STATUS_DISCONNECTED);
    };
    // Stays until the client is gone: it can fail even after its end.
    client.on('error', reportDisconnect);
    if (!isCurrent()) {
      client.end(true);
      return;
    }
    this.client = client;
    client.on('connect', () => {
      client.subscribe(`phones/${placeId}/${clientId}`, { qos: 1 }, (error) => {
        if (error) return;
        this.emitStatus(STATUS_CONNECTED);
        this.simulation.environment.emit('UmpushEvent', {
          category: 'INIT_TOKEN',
          message: `push-${clientId}`,
        });
      });
    });
    client.on('close', reportDisconnect);
    client.on('message', (_topic, payload) => {
      if (isCurrent()) this.handleMessage(JSON.parse(payload.toString()) as PushMessage);
    });
  }

  disconnect(): void {
    this.connectionId++;
    this.client?.end(true);
    this.client = undefined;
  }

  handleMessage(message: PushMessage): void {
    if ('intent' in message) {
      this.emitLoginEvent(message.intent, STATUS_CONNECTED);
      return;
    }
    // Android wraps what a message carries.
    const content = this.simulation.os === 'android' ? { custom: JSON.stringify(message) } : message;
    this.simulation.environment.emit('UmpushEvent', {
      category: 'NOTIFY_MSG',
      message: JSON.stringify(content),
    });
  }

  private emitStatus(status: number): void {
    this.emitLoginEvent('MQTT_STATUS', status);
  }

  private emitLoginEvent(intent: string, status: number): void {
    this.simulation.environment.emit('LoginEvent', { value: JSON.stringify({ intent, status, name: '' }) });
  }
}
