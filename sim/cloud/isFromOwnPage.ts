import type { IncomingHttpHeaders } from 'node:http';

const LOCAL_HOST_NAME = /^(localhost|127\.0\.0\.1|\[::1\])(?=:|$)/;

/** Returns the port of a host, such as ":8787", or undefined if the host isn't this computer. */
function getLocalPort(host: string): string | undefined {
  return LOCAL_HOST_NAME.test(host) ? host.replace(LOCAL_HOST_NAME, '') : undefined;
}

/**
 * Whether a request comes from a page of this server or of the app, or from no page at all. Otherwise, any website
 * could send requests to this computer through the browsers of its visitors, even under a host name of its own that
 * points here.
 */
export function isFromOwnPage({ host = '', origin }: IncomingHttpHeaders, appOrigin?: string): boolean {
  const port = getLocalPort(host);
  if (port === undefined) return false;
  return !origin || origin === appOrigin || getLocalPort(origin.replace(/^http:\/\//, '')) === port;
}
