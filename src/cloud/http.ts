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

/** Timeout for files and many records, because a slow network needs long to transfer them. */
const LARGE_TRANSFER_TIMEOUT_MS = 120_000;

/**
 * Sends a request. The URL is a path of the cloud or a complete one. After an error response or a timeout, it rejects
 * with a `CloudFailure`.
 */
async function request<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  url: string,
  { headers, params, isLargeTransfer = false }: RequestOptions,
  data?: unknown,
): Promise<CloudResponse<Data>> {
  const isGet = method === 'GET';
  logRequest(url, data, { headers, params });
  try {
    const bodyOptions = method === 'POST' && data === undefined ? EMPTY_BODY_OPTIONS : { data };
    const response = await httpClient.request<CloudResponse<Data>>({
      method,
      url,
      headers,
      params,
      ...bodyOptions,
      ...((isLargeTransfer || data instanceof FormData) && { timeout: LARGE_TRANSFER_TIMEOUT_MS }),
    });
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
