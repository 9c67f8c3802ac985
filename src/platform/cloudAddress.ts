import { buildSettings } from './buildSettings';

/** The one place where a scheme and a host become an address. */
export function cloudAddress(host: string): string {
  return `${buildSettings.cloudScheme}://${host}`;
}

/** The regional cloud that the login named, or the built-in one before any login. */
export function cloudRoot(loginHost: string): string {
  return cloudAddress(loginHost || buildSettings.cloudHost);
}
