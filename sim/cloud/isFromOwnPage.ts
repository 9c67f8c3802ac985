import type { IncomingHttpHeaders } from 'node:http';

const LOCAL_HOST_NAME = /^(localhost|127\.0\.0\.1|\[::1\])(?=:|$)/;

/** What follows the host's name, when the name is one of this machine's. */
function getLocalPort(host: string): string | undefined {
  return LOCAL_HOST_NAME.test(host) ? host.replace(LOCAL_HOST_NAME, '') : undefined;
}

/**
 * Whether a request comes from a page of this server or of the app, or from no page at all. Any web site could
 * otherwise ask this machine through its visitors' browsers, under a name of its own that leads here.
 */
export function isFromOwnPage({ host = '', origin }: IncomingHttpHeaders, appOrigin?: string): boolean {
  const port = getLocalPort(host);
  if (port === undefined) return false;
  return !origin || origin === appOrigin || getLocalPort(origin.replace(/^http:\/\//, '')) === port;
}
