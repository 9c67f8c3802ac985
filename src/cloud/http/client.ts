import axios, { AxiosError, type AxiosResponse, type InternalAxiosRequestConfig } from 'axios';
import { Strings } from '../../i18n/lookup';
import { buildSettings } from '../../platform/buildSettings';
import { getCloudBaseUrl, getCloudUrl } from '../../platform/cloudUrls';
import { DataCache } from '../../platform/DataCache';
import UrlUtils, { baseURL, faqBaseURL, feedbackBaseURL } from '../UrlUtils';
import { CloudFailure } from './CloudFailure';
import { isWatchTaken, refusalMessage } from './refusal';
import { log } from './requestLog';
import type { CloudResponse } from './types';

const TIMEOUT_MS = 15_000;
const SUCCESS = 2000;
/** A request is cancelled when nothing has moved for too long. */
const SILENCES: readonly (string | undefined)[] = [
  AxiosError.ECONNABORTED,
  AxiosError.ETIMEDOUT,
  AxiosError.ERR_CANCELED,
];
const HELPDESK_SUCCESS = '200';

/** Accounts are kept in one place; everything else lives in the region that the login names. */
const ACCOUNT_PATHS: readonly (string | undefined)[] = [
  UrlUtils._loginWatchUrl(),
  UrlUtils._registerWatchUrl(),
];
const HELPDESK_ROOTS = [faqBaseURL, feedbackBaseURL, getCloudUrl(buildSettings.imageStoreHost)];
const VARIANT_LINES: Readonly<Record<string, string>> = {
  production: 'Public version',
  test: 'Test verions',
};

export const client = axios.create({
  baseURL,
  timeout: TIMEOUT_MS,
  responseType: 'json',
  // What isn't JSON is no answer of the cloud.
  transitional: { silentJSONParsing: false },
});

client.interceptors.request.use(chooseRoot);
client.interceptors.response.use(judgeReply, explainSilence);

function chooseRoot(config: InternalAxiosRequestConfig): InternalAxiosRequestConfig {
  const variantLine = VARIANT_LINES[buildSettings.cloudVariant];
  if (variantLine) log(variantLine);
  config.baseURL = ACCOUNT_PATHS.includes(config.url)
    ? baseURL
    : getCloudBaseUrl(DataCache.getInstance().loginHost);
  // Only the sender knows the boundary between the parts of a form with files.
  if (config.data instanceof FormData) config.headers.delete('Content-Type');
  return config;
}

function judgeReply(reply: AxiosResponse<CloudResponse>): AxiosResponse<CloudResponse> {
  const { data: body, config } = reply;
  if (typeof body !== 'object' || body === null) throw silence(Strings('serverError'));

  if (HELPDESK_ROOTS.some((root) => config.url?.startsWith(root))) {
    if (body.code === HELPDESK_SUCCESS) return reply;
    throw new CloudFailure(body);
  }
  if (body.code === SUCCESS) return reply;
  const data = isWatchTaken(body.code) ? {} : body.data;
  throw new CloudFailure({ ...body, message: refusalMessage(body), data });
}

/** Nobody answered, or something that isn't the cloud. */
function explainSilence(error: AxiosError): never {
  if (error.code === AxiosError.ERR_NETWORK) throw silence(Strings('connectServerError'));
  if (SILENCES.includes(error.code)) {
    throw silence(Strings('requestTimeout'));
  }
  throw silence(Strings('serverError'));
}

function silence(message: string): CloudFailure {
  return new CloudFailure({ message });
}
