import type { IncomingHttpHeaders } from 'node:http';

const LOCALHOST_PATTERN = /^(localhost|127\.0\.0\.1|\[::1\])(?=:|$)/;

/** Returns the port of a host, such as ":8787", or undefined if the host isn't this computer. */
function getLocalhostPort(host: string): string | undefined {
  return LOCALHOST_PATTERN.test(host) ? host.replace(LOCALHOST_PATTERN, '') : undefined;
}

/**
 * Whether a request comes from a page of this server or of the app, or from no page at all. Otherwise, any website
 * could send requests to this computer through the browsers of its visitors, even under a host name of its own that
 * points here.
 */
export function isTrustedRequest({ host = '', origin }: IncomingHttpHeaders, appOrigin?: string): boolean {
  const port = getLocalhostPort(host);
  if (port === undefined) return false;
  return !origin || origin === appOrigin || getLocalhostPort(origin.replace(/^http:\/\//, '')) === port;
}
