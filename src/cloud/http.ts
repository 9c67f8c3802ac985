import type { CloudFailure } from './http/CloudFailure';
import { client } from './http/client';
import { movingUpload } from './http/movingUpload';
import { isWatchTaken } from './http/refusal';
import { logFailure, logReply, logRequest } from './http/requestLog';
import type { CloudResponse, RequestOptions } from './http/types';

export { CloudFailure, codeOf } from './http/CloudFailure';
export { isRefused } from './http/refusal';
export type { CloudResponse, RequestOptions } from './http/types';

const FIRMWARE = 'device/upgrade/download';
/** `undefined` would take the Content-Type with it. */
const EMPTY_BODY = { transformRequest: () => '' };

/** Addresses are paths of the cloud, or whole ones. A refusal or silence rejects with a `CloudFailure`. */
async function request<Data>(
  method: 'GET' | 'POST' | 'PUT' | 'DELETE',
  url: string,
  { headers, params }: RequestOptions,
  data?: unknown,
): Promise<CloudResponse<Data>> {
  const reads = method === 'GET';
  logRequest(url, data, { headers, params });
  const upload = data instanceof FormData ? movingUpload() : undefined;
  try {
    const body = method === 'POST' && data === undefined ? EMPTY_BODY : { data };
    const reply = await client.request<CloudResponse<Data>>({
      method,
      url,
      headers,
      params,
      ...body,
      ...upload?.config,
    });
    logReply(url, reads ? 'data:' : '', reply.data);
    // Who fetches firmware also gets the status and the headers.
    return reads && url.includes(FIRMWARE) ? (reply as unknown as CloudResponse<Data>) : reply.data;
  } catch (error) {
    const failure = error as CloudFailure;
    // Who binds a watch reads from the reply's code that another account has it.
    if (method === 'POST' && isWatchTaken(failure.code)) return failure.reply as CloudResponse<Data>;
    logFailure(url, reads ? `error:${failure.message}` : ' error');
    throw failure;
  } finally {
    upload?.end();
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
