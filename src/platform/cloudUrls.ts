import { buildSettings } from './buildSettings';

/** Returns the URL of a host. Only this function adds the scheme. */
export function hostToUrl(host: string): string {
  return `${buildSettings.cloudScheme}://${host}`;
}

/**
 * Returns the URL of the user's regional cloud. The login returns its host. Before the first login, it's the default
 * cloud.
 */
export function getCloudBaseUrl(loginHost: string): string {
  return hostToUrl(loginHost || buildSettings.cloudHost);
}
