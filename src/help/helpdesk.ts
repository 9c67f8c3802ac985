import { EncrypUtils } from '../cloud/EncrypUtils';
import { CloudFailure, HttpPost } from '../cloud/http';
import { omitNulls } from '../cloud/omitNulls';
import type { ModelCallback, RequestType } from '../platform/BaseModel';
import { QIV_FEEDBACK_SERVER_APIKEY } from '../platform/constants';

const SUCCESS_CODE = '200';

interface HelpdeskRequest {
  body?: object;
  headers?: Record<string, string>;
}

/** Sends a request to the helpdesk or the help centre. A hash of a key and the time identifies the app. */
export async function callHelpdesk<Data>(
  url: string,
  { body, headers }: HelpdeskRequest = {},
): Promise<Data> {
  const timestamp = String(Date.now());
  const auth = EncrypUtils._onMD5EncryptHash(QIV_FEEDBACK_SERVER_APIKEY + timestamp);
  const response = await HttpPost<Data>(url, body, {
    headers: { 'Content-Type': 'application/json', auth, timestamp, ...headers },
  });
  // Some errors are sent as normal responses.
  if (response.code !== SUCCESS_CODE) throw new CloudFailure(response);
  return omitNulls(response.data);
}

/** Reports the result of a model's request to its presenter. */
export function reportResult(
  callback: ModelCallback<RequestType>,
  currentScreen: string,
  type: RequestType,
  responsePromise: Promise<unknown>,
): void {
  void responsePromise.then(
    (data) => callback.onSuccess(currentScreen, type, SUCCESS_CODE, data),
    (error) => callback.onFailed(currentScreen, type, error),
  );
}
