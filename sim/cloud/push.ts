/*
 * Runs an MQTT broker on the WebSocket upgrades of an existing HTTP server. attachTo must be
 * called before phones can connect: it installs the checks for login, subscription and publishing,
 * which rely on the given callbacks. Messages go out through send, either directly from a caller
 * or when a phone subscribes and the callbacks report a missed one.
 */
import type { IncomingMessage, Server } from 'node:http';
import { Aedes, type Client } from 'aedes';
import { createWebSocketStream, WebSocketServer } from 'ws';
import { isEqualInConstantTime } from './ciphers/signatures';

export type PushMessage = { intent: 'REPEAT_LOGIN' } | { tag: 'change_password' };

function getTopic(placeId: string, clientId: string): string {
  return `phones/${placeId}/${clientId}`;
}

/** Functions with which the broker checks and informs the phones that connect. */
interface ConnectionCallbacks {
  canConnect(request: IncomingMessage): boolean;
  findPushToken(placeId: string): string | undefined;
  getMissedMessage(accountId: number, clientId: string): PushMessage | undefined;
}

/** Notifies phones at once of changes that they would otherwise notice only at their next request. */
export class PushBroker {
  /**
   * Private because the broker is created asynchronously, which a constructor can't await.
   */
  private constructor(
    private readonly broker: Aedes,
    private readonly sockets: WebSocketServer,
  ) {}

  static async create(): Promise<PushBroker> {
    // With noServer, the socket server doesn't listen by itself; the upgrade handler passes
    // connections to it.
    return new PushBroker(await Aedes.createBroker(), new WebSocketServer({ noServer: true }));
  }

  /** Accepts WebSocket connections to the server. Phones sign in with their place ID and its token. */
  attachTo(server: Server, callbacks: ConnectionCallbacks): void {
    // Remembers which place ID a client has proved, for the later check of its subscriptions. The
    // weak keys let entries disappear along with their clients.
    const placeIdsByClient = new WeakMap<Client, string>();
    this.broker.authenticate = (client, placeId = '', password, done) => {
      const token = callbacks.findPushToken(placeId);
      const isAuthenticated =
        token !== undefined && password !== undefined && isEqualInConstantTime(password.toString(), token);
      if (isAuthenticated) placeIdsByClient.set(client, placeId);
      done(null, isAuthenticated);
    };
    this.broker.authorizeSubscribe = (client, subscription, done) => {
      // The empty client ID leaves a slash at the end: "phones/7/" matches "phones/7/first" but
      // not "phones/70/first".
      const isOwnTopic = subscription.topic.startsWith(getTopic(placeIdsByClient.get(client) ?? '', ''));
      // Otherwise, "phones/7/#" would pass the prefix check and cover more than one phone's topic.
      const hasNoWildcard = !/[+#]/.test(subscription.topic);
      // Passing null refuses the subscription.
      done(null, isOwnTopic && hasNoWildcard ? subscription : null);
    };
    this.broker.on('subscribe', (subscriptions) => {
      for (const subscription of subscriptions) {
        // "phones/7/first" gives the place ID "7" and the client ID "first". The place ID is then
        // used as the account ID, so the two must be equal.
        const [, placeId, clientId = ''] = subscription.topic.split('/');
        const missedMessage = callbacks.getMissedMessage(Number(placeId), clientId);
        if (missedMessage) this.send(Number(placeId), clientId, missedMessage);
      }
    });
    // This concerns packets from clients. The broker's own publish call in send doesn't pass
    // through it.
    this.broker.authorizePublish = (_client, _packet, done) =>
      done(new Error('phones cannot publish messages'));

    server.on('upgrade', (request, socket, head) => {
      if (request.url !== '/mqtt' || !callbacks.canConnect(request)) {
        // After an upgrade request, the socket is left to this handler and would stay open if it
        // weren't destroyed.
        socket.destroy();
        return;
      }
      this.sockets.handleUpgrade(request, socket, head, (webSocket) => {
        const stream = createWebSocketStream(webSocket);
        // An error event without a listener would be thrown and could end the whole process.
        stream.on('error', () => webSocket.terminate());
        // The broker reads only once and expects all data, but newer versions of Node.js return one chunk at a time.
        const read = stream.read.bind(stream);
        // A read without a size now asks for everything buffered: chunks of 10 and 20 bytes come
        // back as one of 30.
        stream.read = (size) => read(size ?? stream.readableLength);
        this.broker.handle(stream, request);
      });
    });
  }

  /**
   * The message isn't retained, so a phone that subscribes later depends on getMissedMessage.
   */
  send(accountId: number, clientId: string, message: PushMessage): void {
    const packet = {
      cmd: 'publish' as const,
      topic: getTopic(String(accountId), clientId),
      payload: JSON.stringify(message),
      qos: 1 as const,
      retain: false,
      dup: false,
    };
    this.broker.publish(packet, () => {});
  }

  async close(): Promise<void> {
    // Connections are cut first, without a closing handshake, so that closing the broker needn't
    // wait for the phones' answers.
    for (const client of this.sockets.clients) client.terminate();
    await new Promise<void>((resolve) => this.broker.close(resolve));
  }
}
