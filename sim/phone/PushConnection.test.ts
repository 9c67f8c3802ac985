import { EventEmitter } from 'node:events';
import type { MqttInitConfig } from '../../src/platform/native/RNIotMqttManager';
import { PushConnection } from './PushConnection';
import type { Simulation } from './Simulation';

class Client extends EventEmitter {
  isEnded = false;

  end(): void {
    this.isEnded = true;
  }
}

it('keeps only the line that was asked for last, and hears no more of the others', async () => {
  const clients: Client[] = [];
  const emit = jest.fn();
  const connectPush = async () => {
    const client = new Client();
    clients.push(client);
    return client;
  };
  const push = new PushConnection({ around: { emit, connectPush } } as unknown as Simulation);
  const config = {} as MqttInitConfig;
  await Promise.all([push.open(config), push.open(config)]);
  expect(clients.map(({ isEnded }) => isEnded)).toEqual([true, false]);

  const opening = push.open(config);
  push.close();
  await opening;
  expect(clients.map(({ isEnded }) => isEnded)).toEqual([true, true, true]);
  for (const client of clients) client.emit('error', new Error('no answer'));
  expect(emit).not.toHaveBeenCalled();
});
