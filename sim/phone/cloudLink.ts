/*
 * Connects the simulated phone with the cloud over HTTP. Requests that expect the cloud's JSON
 * envelope pass through `ask`, which limits the waiting time and either returns the inner data or
 * throws a CloudError. The reachability check accepts any HTTP reply as a sign of life, and the
 * picture upload looks at the HTTP status alone, so both bypass `ask`. The object holds no state
 * between calls; `newId` supplies a request id for each binding.
 */
import { buildSettings } from '../../src/platform/buildSettings';
import { getCloudUrl } from '../../src/platform/cloudUrls';
import type { DeviceBindParams } from '../../src/platform/native/watchConnection';
import { withIdleTimeout } from '../../src/platform/withIdleTimeout';
import type { WatchModel } from '../watch/models';

const ACCEPTED = 2000;
const PATIENCE = 15_000;
const REACH_TIME = 3000;

const WATCH_OF_ANOTHER = [3003, 5001];

/**
 * The code has to survive as a number, because bindWatch decides by it which error its caller
 * sees.
 */
class CloudError extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message);
  }
}

interface Upload {
  headers: object;
  picture: Uint8Array<ArrayBuffer>;
  contentType: string;
  uploadUrl: string;
}

/**
 * Rejects in three ways: with the error of fetch or the timeout, with a parse error if the reply
 * isn't JSON, or with a CloudError if the code isn't ACCEPTED. Callers cast the result themselves,
 * since its shape isn't checked here.
 */
async function ask(address: string, request?: RequestInit): Promise<unknown> {
  const reply = await withIdleTimeout(PATIENCE, (signal) => fetch(address, { ...request, signal }));
  const { code, message, data } = (await reply.json()) as { code: number; message: string; data?: unknown };
  if (code !== ACCEPTED) throw new CloudError(message, code);
  return data;
}

function json(method: 'POST' | 'PUT', body: object, headers: Record<string, string> = {}): RequestInit {
  // Spreading `headers` after the default lets a caller's content type win.
  return { method, headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(body) };
}

const localCloud = (path: string) => `${getCloudUrl(buildSettings.cloudHost)}${path}`;

/** What the phone's native layer and the panel say to the cloud. */
export function createCloudLink(newId: () => string) {
  return {
    /** Gives the watch to the account. */
    async bindWatch({ mac, name }: WatchModel, params: DeviceBindParams): Promise<void> {
      const headers = {
        'X-VM-RequestId': newId(),
        'X-VM-KeyId': params.vmKeyId,
        'X-VM-ClientId': params.clientId,
        'X-jwtToken': params.jwtToken,
        'X-VM-jwtToken': params.vmtoken,
      };
      const watch = {
        mac,
        pid: Number(params.pid),
        type: params.type,
        color: params.color,
        nickName: name,
      };
      const address = `${params.baseUrl}/vm/v4/watch/user/device/add`;
      // The catch sees every kind of failure. Only a code from WATCH_OF_ANOTHER, such as 5001,
      // turns into "device_bound"; other errors keep their message and code.
      await ask(address, json('POST', watch, headers)).catch((error) => {
        throw WATCH_OF_ANOTHER.includes(error.code) ? new Error('device_bound') : error;
      });
    },

    /** For this phone the cloud is the whole internet. */
    isReachable: () =>
      withIdleTimeout(REACH_TIME, (signal) =>
        fetch(localCloud('/vm/v4/watch/user/currentTime'), { signal }),
      ).then(
        () => true,
        () => false,
      ),

    async networkTime(): Promise<number> {
      // The conversion covers both a number and a string of digits. Missing data becomes NaN
      // instead of an error.
      return Number(await ask(localCloud('/vm/v4/watch/user/currentTime')));
    },

    async reportActivation(packed: Uint8Array<ArrayBuffer>, head: object): Promise<void> {
      // `head` is spread first, so that the two fixed headers describe the body correctly.
      // `packed` must already be gzip data, as nothing is compressed here.
      const headers = { ...head, 'Content-Type': 'application/json', 'Content-Encoding': 'gzip' };
      await ask(buildSettings.activationUrl, { method: 'POST', headers, body: packed });
    },

    // Resolves with false if the server refuses the picture, and rejects if no reply arrives.
    // Callers have to handle both.
    async uploadPicture({ headers, picture, contentType, uploadUrl }: Upload): Promise<boolean> {
      const reply = await fetch(uploadUrl, {
        method: 'PUT',
        headers: { ...headers, 'Content-Type': contentType },
        body: picture,
      });
      return reply.ok;
    },

    /** What the sign-in of another service would give. */
    async identityToken(provider: 'google' | 'apple', email: string): Promise<string> {
      const { token } = (await ask(localCloud(`/identity/${provider}`), json('POST', { email }))) as {
        token: string;
      };
      return token;
    },

    /** The local cloud goes along when the panel lets time pass. */
    async tellTime(now: number): Promise<void> {
      await ask(localCloud('/simulation/clock'), json('PUT', { now }));
    },
  };
}

/**
 * Derived from the factory, so the type follows each change to the methods.
 */
export type CloudLink = ReturnType<typeof createCloudLink>;
