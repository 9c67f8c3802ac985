import type { AxiosProgressEvent, AxiosRequestConfig } from 'axios';
import { withIdleTimeout } from '../platform/withIdleTimeout';
import type { CloudFailure } from './http/CloudFailure';
import { client } from './http/client';
import { isWatchTaken } from './http/refusal';
import { logFailure, logReply, logRequest } from './http/requestLog';
import type { CloudResponse, RequestOptions } from './http/types';

export { CloudFailure, getErrorCode } from './http/CloudFailure';
export { isRefused } from './http/refusal';
export type { CloudResponse, RequestOptions } from './http/types';

const FIRMWARE = 'device/upgrade/download';
/** `undefined` would take the Content-Type with it. */
const EMPTY_BODY = { transformRequest: () => '' };

/** Files and the records of some days. All else is short: there the client's own time-out does, also in the background. */
const isLong = (data: unknown) => data instanceof FormData || Array.isArray(data);

/** What the system has taken counts as sent, but a slow network may carry it for a while yet. */
const SLOWEST_BYTES_PER_MS = 3;
const LONGEST_IN_BUFFER_MS = 45_000;

const timeInBuffer = ({ loaded }: AxiosProgressEvent) =>
  Math.min(loaded / SLOWEST_BYTES_PER_MS, LONGEST_IN_BUFFER_MS);

/** As long as something moves, the request may take its time. */
const whileMoving = <Reply>(send: (patience: AxiosRequestConfig) => Promise<Reply>) =>
  withIdleTimeout(client.defaults.timeout, (signal, onNews) =>
    send({
      signal,
      timeout: 0,
      onUploadProgress: (sent) => onNews(timeInBuffer(sent)),
      onDownloadProgress: () => onNews(),
    }),
  );

/** Addresses are paths of the cloud, or whole ones. A refusal or silence rejects with a `CloudFailure`. */
async function request<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  url: string,
  { headers, params }: RequestOptions,
  data?: unknown,
): Promise<CloudResponse<Data>> {
  const reads = method === 'GET';
  logRequest(url, data, { headers, params });
  try {
    const body = method === 'POST' && data === undefined ? EMPTY_BODY : { data };
    const send = (patience?: AxiosRequestConfig) =>
      client.request<CloudResponse<Data>>({ method, url, headers, params, ...body, ...patience });
    const reply = await (isLong(data) ? whileMoving(send) : send());
    logReply(url, reads ? 'data:' : '', reply.data);
    // Who fetches firmware also gets the status and the headers.
    return reads && url.includes(FIRMWARE) ? (reply as unknown as CloudResponse<Data>) : reply.data;
  } catch (error) {
    const failure = error as CloudFailure;
    // Who binds a watch reads from the reply's code that another account has it.
    if (method === 'POST' && isWatchTaken(failure.code)) return failure.reply as CloudResponse<Data>;
    logFailure(url, reads ? `error:${failure.message}` : ' error');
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
