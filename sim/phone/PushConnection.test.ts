/*
 * Checks with fake clients that `PushConnection` ends each outdated client and emits nothing for
 * it.
 */
import { EventEmitter } from 'node:events';
import type { MqttInitConfig } from '../../src/platform/native/RNIotMqttManager';
import { PushConnection } from './PushConnection';
import type { Simulation } from './Simulation';

class FakeClient extends EventEmitter {
  isEnded = false;

  end(): void {
    this.isEnded = true;
  }
}

it('keeps only the latest connection, and ignores events from the others', async () => {
  const clients: FakeClient[] = [];
  const emit = jest.fn();
  const connectPush = async () => {
    const client = new FakeClient();
    clients.push(client);
    return client;
  };
  const connection = new PushConnection({ environment: { emit, connectPush } } as unknown as Simulation);
  const config = {} as MqttInitConfig;
  // Both calls run up to their await first, so the second has already changed the connection ID
  // when the first client arrives.
  await Promise.all([connection.connect(config), connection.connect(config)]);
  expect(clients.map(({ isEnded }) => isEnded)).toEqual([true, false]);

  const connectPromise = connection.connect(config);
  connection.disconnect();
  await connectPromise;
  expect(clients.map(({ isEnded }) => isEnded)).toEqual([true, true, true]);
  // An `EventEmitter` throws on an `error` event without a listener, so this also proves that
  // ended clients keep theirs.
  for (const client of clients) client.emit('error', new Error('no answer'));
  expect(emit).not.toHaveBeenCalled();
});
