import { buildSettings } from './buildSettings';

/** The one place where a scheme and a host become an address. */
export function getCloudUrl(host: string): string {
  return `${buildSettings.cloudScheme}://${host}`;
}

/** The regional cloud that the login named, or the built-in one before any login. */
export function getCloudBaseUrl(loginHost: string): string {
  return getCloudUrl(loginHost || buildSettings.cloudHost);
}
