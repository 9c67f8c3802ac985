import type { IncomingMessage, Server } from 'node:http';
import { Aedes, type Client } from 'aedes';
import { createWebSocketStream, WebSocketServer } from 'ws';
import { isSame } from './ciphers/signatures';

export type PushMessage = { intent: 'REPEAT_LOGIN' } | { tag: 'change_password' };

function topic(placeId: string, clientId: string): string {
  return `phones/${placeId}/${clientId}`;
}

/** What the broker has to know of those who connect. */
interface Listeners {
  isWelcome(request: IncomingMessage): boolean;
  pushToken(placeId: string): string | undefined;
  missedBy(accountId: number, clientId: string): PushMessage | undefined;
}

/** Tells phones at once what they would else learn at their next question. */
export class Push {
  private constructor(
    private readonly broker: Aedes,
    private readonly sockets: WebSocketServer,
  ) {}

  static async create(): Promise<Push> {
    return new Push(await Aedes.createBroker(), new WebSocketServer({ noServer: true }));
  }

  /** Takes the WebSocket connections of the server; the place id and its token open a connection. */
  attach(server: Server, listeners: Listeners): void {
    const places = new WeakMap<Client, string>();
    this.broker.authenticate = (client, user = '', password, done) => {
      const token = listeners.pushToken(user);
      const isWelcome = token !== undefined && password !== undefined && isSame(password.toString(), token);
      if (isWelcome) places.set(client, user);
      done(null, isWelcome);
    };
    this.broker.authorizeSubscribe = (client, subscription, done) => {
      const isOwn = subscription.topic.startsWith(topic(places.get(client) ?? '', ''));
      const isOnePhone = !/[+#]/.test(subscription.topic);
      done(null, isOwn && isOnePhone ? subscription : null);
    };
    this.broker.on('subscribe', (subscriptions) => {
      for (const subscription of subscriptions) {
        const [, placeId, clientId = ''] = subscription.topic.split('/');
        const missed = listeners.missedBy(Number(placeId), clientId);
        if (missed) this.send(Number(placeId), clientId, missed);
      }
    });
    this.broker.authorizePublish = (_client, _packet, done) => done(new Error('phones only listen'));

    server.on('upgrade', (request, socket, head) => {
      if (request.url !== '/mqtt' || !listeners.isWelcome(request)) {
        socket.destroy();
        return;
      }
      this.sockets.handleUpgrade(request, socket, head, (webSocket) => {
        const stream = createWebSocketStream(webSocket);
        stream.on('error', () => webSocket.terminate());
        // The broker asks once for all that has come, of which a newer Node.js gives a piece at a time.
        const read = stream.read.bind(stream);
        stream.read = (size) => read(size ?? stream.readableLength);
        this.broker.handle(stream, request);
      });
    });
  }

  send(accountId: number, clientId: string, message: PushMessage): void {
    const packet = {
      cmd: 'publish' as const,
      topic: topic(String(accountId), clientId),
      payload: JSON.stringify(message),
      qos: 1 as const,
      retain: false,
      dup: false,
    };
    this.broker.publish(packet, () => {});
  }

  async close(): Promise<void> {
    for (const client of this.sockets.clients) client.terminate();
    await new Promise<void>((resolve) => this.broker.close(resolve));
  }
}
