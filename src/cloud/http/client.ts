import axios, { AxiosError, type AxiosResponse, type InternalAxiosRequestConfig } from 'axios';
import { Strings } from '../../i18n/lookup';
import { buildSettings } from '../../platform/buildSettings';
import { getCloudBaseUrl, hostToUrl } from '../../platform/cloudUrls';
import { DataCache } from '../../platform/DataCache';
import UrlUtils, { baseURL, faqBaseURL, feedbackBaseURL } from '../UrlUtils';
import { CloudFailure } from './CloudFailure';
import { getCloudErrorMessage, isWatchTaken } from './errorCodes';
import { log } from './requestLog';
import type { CloudResponse } from './types';

const TIMEOUT_MS = 15_000;
const SUCCESS_CODE = 2000;
const TIMEOUT_ERROR_CODES: readonly (string | undefined)[] = [AxiosError.ECONNABORTED, AxiosError.ETIMEDOUT];
const HELPDESK_SUCCESS_CODE = '200';

/** These requests go to the central cloud. All others go to the regional host that the login response names. */
const ACCOUNT_PATHS: readonly (string | undefined)[] = [
  UrlUtils._loginWatchUrl(),
  UrlUtils._registerWatchUrl(),
];
const HELPDESK_URLS = [faqBaseURL, feedbackBaseURL, hostToUrl(buildSettings.imageStoreHost)];
const VARIANT_LOG_LINES: Readonly<Record<string, string>> = {
  production: 'Public version',
  test: 'Test verions',
};

export const httpClient = axios.create({
  baseURL,
  timeout: TIMEOUT_MS,
  responseType: 'json',
  // Reject responses that aren't JSON, because they don't come from the cloud.
  transitional: { silentJSONParsing: false },
});

httpClient.interceptors.request.use(setBaseUrl);
httpClient.interceptors.response.use(checkResponse, throwConnectionFailure);

function setBaseUrl(config: InternalAxiosRequestConfig): InternalAxiosRequestConfig {
  const logLine = VARIANT_LOG_LINES[buildSettings.cloudVariant];
  if (logLine) log(logLine);
  config.baseURL = ACCOUNT_PATHS.includes(config.url)
    ? baseURL
    : getCloudBaseUrl(DataCache.getInstance().loginHost);
  // For forms with files, the HTTP client sets this header itself, with the boundary between the parts.
  if (config.data instanceof FormData) config.headers.delete('Content-Type');
  return config;
}

function checkResponse(response: AxiosResponse<CloudResponse>): AxiosResponse<CloudResponse> {
  const { data: body, config } = response;
  if (typeof body !== 'object' || body === null) throw createFailure(Strings('serverError'));

  if (HELPDESK_URLS.some((baseUrl) => config.url?.startsWith(baseUrl))) {
    if (body.code === HELPDESK_SUCCESS_CODE) return response;
    throw new CloudFailure(body);
  }
  if (body.code === SUCCESS_CODE) return response;
  const data = isWatchTaken(body.code) ? {} : body.data;
  throw new CloudFailure({ ...body, message: getCloudErrorMessage(body), data });
}

/** Throws a failure without a code, for a missing response or one that isn't from the cloud. */
function throwConnectionFailure(error: AxiosError): never {
  if (error.code === AxiosError.ERR_NETWORK) throw createFailure(Strings('connectServerError'));
  if (TIMEOUT_ERROR_CODES.includes(error.code)) {
    throw createFailure(Strings('requestTimeout'));
  }
  throw createFailure(Strings('serverError'));
}

function createFailure(message: string): CloudFailure {
  return new CloudFailure({ message });
}
