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
/** With `undefined` as the body, axios would remove the "Content-Type" header. */
const EMPTY_BODY_OPTIONS = { transformRequest: () => '' };

/**
 * Whether the body contains files or the records of several days, so that sending it may take long. For all others, the
 * client's normal timeout is enough, even in the background.
 */
const isLargeBody = (data: unknown) => data instanceof FormData || Array.isArray(data);

/** Data counts as sent once it is in the system's buffer, but a slow network may need more time to send it. */
const MIN_BYTES_PER_MS = 3;
const MAX_BUFFER_TIME_MS = 45_000;

const getBufferTimeMs = ({ loaded }: AxiosProgressEvent) =>
  Math.min(loaded / MIN_BYTES_PER_MS, MAX_BUFFER_TIME_MS);

/** Cancels the request only if nothing has been transferred for the length of the timeout. */
const sendWithIdleTimeout = <Result>(send: (timeoutOptions: AxiosRequestConfig) => Promise<Result>) =>
  withIdleTimeout(httpClient.defaults.timeout, (signal, onProgress) =>
    send({
      signal,
      timeout: 0,
      onUploadProgress: (event) => onProgress(getBufferTimeMs(event)),
      onDownloadProgress: () => onProgress(),
    }),
  );

/**
 * Sends a request. The URL is a path of the cloud or a complete one. After an error response or a timeout, it rejects
 * with a `CloudFailure`.
 */
async function request<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  url: string,
  { headers, params, hasLargeResponse = false }: RequestOptions,
  data?: unknown,
): Promise<CloudResponse<Data>> {
  const isGet = method === 'GET';
  logRequest(url, data, { headers, params });
  try {
    const bodyOptions = method === 'POST' && data === undefined ? EMPTY_BODY_OPTIONS : { data };
    const send = (timeoutOptions?: AxiosRequestConfig) =>
      httpClient.request<CloudResponse<Data>>({
        method,
        url,
        headers,
        params,
        ...bodyOptions,
        ...timeoutOptions,
      });
    const response = await (hasLargeResponse || isLargeBody(data) ? sendWithIdleTimeout(send) : send());
    logResponse(url, isGet ? 'data:' : '', response.data);
    // For firmware, return the complete response with status and headers.
    return isGet && url.includes(FIRMWARE_PATH)
      ? (response as unknown as CloudResponse<Data>)
      : response.data;
  } catch (error) {
    const failure = error as CloudFailure;
    // When a watch is added, the caller checks the code to see whether the watch belongs to another account.
    if (method === 'POST' && isWatchTaken(failure.code)) return failure.response as CloudResponse<Data>;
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
