import type { MqttClient } from 'mqtt';
import type { MqttInitConfig } from '../../src/platform/native/RNIotMqttManager';
import type { Simulation } from './Simulation';

const UP = 0;
const DOWN = 1;

type Message = { intent: string } | { tag: string };

/** The line on which the cloud calls the phone. */
export class PushConnection {
  private client: MqttClient | undefined;
  /** Changes whenever the line is opened or closed: what belongs to an earlier one comes too late. */
  private turn = 0;

  constructor(private readonly simulation: Simulation) {}

  get isOpen(): boolean {
    return this.client?.connected === true;
  }

  async open({ mqttUrl, clientId, userName, psdToken, placeId }: MqttInitConfig): Promise<void> {
    this.close();
    const { turn } = this;
    const client = await this.simulation.around.connectPush(mqttUrl, {
      clientId,
      username: String(userName),
      password: psdToken,
    });
    const isCurrent = () => this.turn === turn;
    const tellDown = () => {
      if (isCurrent()) this.tellStatus(DOWN);
    };
    // Stays until the client is gone: it can fail even after its end.
    client.on('error', tellDown);
    if (!isCurrent()) {
      client.end(true);
      return;
    }
    this.client = client;
    client.on('connect', () => {
      client.subscribe(`phones/${placeId}/${clientId}`, { qos: 1 }, (error) => {
        if (error) return;
        this.tellStatus(UP);
        this.simulation.around.emit('UmpushEvent', { category: 'INIT_TOKEN', message: `push-${clientId}` });
      });
    });
    client.on('close', tellDown);
    client.on('message', (_topic, payload) => {
      if (isCurrent()) this.receive(JSON.parse(payload.toString()) as Message);
    });
  }

  close(): void {
    this.turn++;
    this.client?.end(true);
    this.client = undefined;
  }

  receive(message: Message): void {
    if ('intent' in message) {
      this.tellLogin(message.intent, UP);
      return;
    }
    // Android wraps what a message carries.
    const carried = this.simulation.kind === 'android' ? { custom: JSON.stringify(message) } : message;
    this.simulation.around.emit('UmpushEvent', { category: 'NOTIFY_MSG', message: JSON.stringify(carried) });
  }

  private tellStatus(status: number): void {
    this.tellLogin('MQTT_STATUS', status);
  }

  private tellLogin(intent: string, status: number): void {
    this.simulation.around.emit('LoginEvent', { value: JSON.stringify({ intent, status, name: '' }) });
  }
}
