import { buildSettings } from './buildSettings';

/** The one place where a scheme and a host become an address. */
export function cloudAddress(host: string): string {
  return `${buildSettings.cloudScheme}://${host}`;
}
