import type { AxiosProgressEvent, AxiosRequestConfig } from 'axios';
import { withIdleTimeout } from '../platform/withIdleTimeout';
import type { CloudFailure } from './http/CloudFailure';
import { httpClient } from './http/client';
import { isWatchTaken } from './http/errorCodes';
import { logFailure, logRequest, logResponse } from './http/requestLog';
import type { CloudResponse, RequestOptions } from './http/types';

export { CloudFailure, getErrorCode } from './http/CloudFailure';
export { isRejected } from './http/errorCodes';
export type { CloudResponse, RequestOptions } from './http/types';

const FIRMWARE_PATH = 'device/upgrade/download';
/** `undefined` would take the Content-Type with it. */
const EMPTY_BODY = { transformRequest: () => '' };

/** Files and the records of some days. All else is short: there the client's own time-out does, also in the background. */
const canTakeLong = (data: unknown) => data instanceof FormData || Array.isArray(data);

/** What the system has taken counts as sent, but a slow network may carry it for a while yet. */
const MIN_BYTES_PER_MS = 3;
const MAX_BUFFER_TIME_MS = 45_000;

const getBufferTimeMs = ({ loaded }: AxiosProgressEvent) =>
  Math.min(loaded / MIN_BYTES_PER_MS, MAX_BUFFER_TIME_MS);

/** As long as something moves, the request may take its time. */
const sendWithIdleTimeout = <Response>(send: (timeoutOptions: AxiosRequestConfig) => Promise<Response>) =>
  withIdleTimeout(httpClient.defaults.timeout, (signal, onProgress) =>
    send({
      signal,
      timeout: 0,
      onUploadProgress: (event) => onProgress(getBufferTimeMs(event)),
      onDownloadProgress: () => onProgress(),
    }),
  );

/** Addresses are paths of the cloud, or whole ones. A refusal or silence rejects with a `CloudFailure`. */
async function request<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  url: string,
  { headers, params }: RequestOptions,
  data?: unknown,
): Promise<CloudResponse<Data>> {
  const isGet = method === 'GET';
  logRequest(url, data, { headers, params });
  try {
    const body = method === 'POST' && data === undefined ? EMPTY_BODY : { data };
    const send = (timeoutOptions?: AxiosRequestConfig) =>
      httpClient.request<CloudResponse<Data>>({ method, url, headers, params, ...body, ...timeoutOptions });
    const response = await (canTakeLong(data) ? sendWithIdleTimeout(send) : send());
    logResponse(url, isGet ? 'data:' : '', response.data);
    // Who fetches firmware also gets the status and the headers.
    return isGet && url.includes(FIRMWARE_PATH)
      ? (response as unknown as CloudResponse<Data>)
      : response.data;
  } catch (error) {
    const failure = error as CloudFailure;
    // Who binds a watch reads from the reply's code that another account has it.
    if (method === 'POST' && isWatchTaken(failure.code)) return failure.reply as CloudResponse<Data>;
    logFailure(url, isGet ? `error:${failure.message}` : ' error');
    throw failure;
  }
}

export function HttpGet<Data>(url: string, options: RequestOptions = {}) {
  return request<Data>('GET', url, options);
}

export function HttpPost<Data>(url: string, body?: unknown, options: RequestOptions = {}) {
  return request<Data>('POST', url, options, body);
}

export function HttpPut<Data>(url: string, body?: unknown, options: RequestOptions = {}) {
  return request<Data>('PUT', url, options, body);
}

export function HttpDelete<Data>(url: string, options: RequestOptions & { data?: unknown } = {}) {
  return request<Data>('DELETE', url, options, options.data);
}
