/*
 * Sends the simulated phone's HTTP requests to the cloud. bindWatch uses the base URL that its
 * caller passes in, reportActivation and uploadImage use addresses of their own, and the other
 * methods use the local cloud from the build settings. Most calls go through sendRequest, which
 * adds a timeout, unwraps the JSON reply and turns an unsuccessful code into a CloudError.
 * isReachable and uploadImage call fetch directly, because they need no data from the reply.
 */
import { buildSettings } from '../../src/platform/buildSettings';
import { hostToUrl } from '../../src/platform/cloudUrls';
import type { DeviceBindParams } from '../../src/platform/native/watchConnection';
import { withIdleTimeout } from '../../src/platform/withIdleTimeout';
import type { WatchInfo } from '../watch/watchInfo';

const SUCCESS_CODE = 2000;
const REQUEST_TIMEOUT_MS = 15_000;
const REACHABILITY_TIMEOUT_MS = 3000;

/**
 * bindWatch reports both codes as the same error, "device_bound". Other failures keep their own
 * error.
 */
const OTHER_OWNER_ERROR_CODES = [3003, 5001];

/**
 * Keeps the cloud's numeric code beside the message, so that bindWatch can tell failures apart
 * without reading text.
 */
class CloudError extends Error {
  constructor(
    message: string,
    readonly code: number,
  ) {
    super(message);
  }
}

interface ImageUpload {
  headers: object;
  image: Uint8Array<ArrayBuffer>;
  contentType: string;
  uploadUrl: string;
}

/**
 * Resolves with the reply's `data`, which may be undefined. Success depends on the code in the
 * JSON body, not on the HTTP status. A body that isn't JSON rejects with the parser's error, not
 * with a CloudError.
 */
async function sendRequest(url: string, requestOptions?: RequestInit): Promise<unknown> {
  // The signal comes after the spread, so it replaces a signal in `requestOptions` and the timeout
  // can always cancel the request.
  const response = await withIdleTimeout(REQUEST_TIMEOUT_MS, (signal) =>
    fetch(url, { ...requestOptions, signal }),
  );
  const { code, message, data } = (await response.json()) as {
    code: number;
    message: string;
    data?: unknown;
  };
  if (code !== SUCCESS_CODE) throw new CloudError(message, code);
  return data;
}

function createJsonRequest(
  method: 'POST' | 'PUT',
  body: object,
  headers: Record<string, string> = {},
): RequestInit {
  // `headers` comes last, so a caller can override the content type.
  return { method, headers: { 'Content-Type': 'application/json', ...headers }, body: JSON.stringify(body) };
}

const getLocalCloudUrl = (path: string) => `${hostToUrl(buildSettings.cloudHost)}${path}`;

/** Creates the functions with which the phone's native modules and the panel call the cloud. */
export function createCloudClient(createId: () => string) {
  return {
    /** Adds the watch to the account. */
    async bindWatch({ mac, name }: WatchInfo, params: DeviceBindParams): Promise<void> {
      const headers = {
        'X-VM-RequestId': createId(),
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
      const url = `${params.baseUrl}/vm/v4/watch/user/device/add`;
      // For example, code 3003 becomes "device_bound", while a network error matches no listed
      // code and is thrown on unchanged.
      await sendRequest(url, createJsonRequest('POST', watch, headers)).catch((error) => {
        throw OTHER_OWNER_ERROR_CODES.includes(error.code) ? new Error('device_bound') : error;
      });
    },

    /** Whether the phone is online. For the simulated phone, the local cloud is the whole internet. */
    isReachable: () =>
      withIdleTimeout(REACHABILITY_TIMEOUT_MS, (signal) =>
        fetch(getLocalCloudUrl('/vm/v4/watch/user/currentTime'), { signal }),
      ).then(
        () => true,
        () => false,
      ),

    async getNetworkTime(): Promise<number> {
      // Accepts the time as a number or as a numeric string. A reply without `data` gives NaN.
      return Number(await sendRequest(getLocalCloudUrl('/vm/v4/watch/user/currentTime')));
    },

    // The caller must have gzipped the report already, because this method only declares the
    // encoding. The fixed headers come last, so `extraHeaders` can't replace them under the same
    // names.
    async reportActivation(compressedReport: Uint8Array<ArrayBuffer>, extraHeaders: object): Promise<void> {
      const headers = { ...extraHeaders, 'Content-Type': 'application/json', 'Content-Encoding': 'gzip' };
      await sendRequest(buildSettings.activationUrl, { method: 'POST', headers, body: compressedReport });
    },

    async uploadImage({ headers, image, contentType, uploadUrl }: ImageUpload): Promise<boolean> {
      const response = await fetch(uploadUrl, {
        method: 'PUT',
        headers: { ...headers, 'Content-Type': contentType },
        body: image,
      });
      // An HTTP error status gives false, but a network failure rejects.
      return response.ok;
    },

    /** Returns a token that stands in for the identity token from Google or Apple. */
    async requestIdentityToken(provider: 'google' | 'apple', email: string): Promise<string> {
      const { token } = (await sendRequest(
        getLocalCloudUrl(`/identity/${provider}`),
        createJsonRequest('POST', { email }),
      )) as {
        token: string;
      };
      return token;
    },

    /** Moves the clock of the local cloud forward, as on the phone. */
    async sendTime(now: number): Promise<void> {
      await sendRequest(getLocalCloudUrl('/simulation/clock'), createJsonRequest('PUT', { now }));
    },
  };
}

export type CloudClient = ReturnType<typeof createCloudClient>;
