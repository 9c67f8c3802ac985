import type { IncomingHttpHeaders } from 'node:http';

const OWN_NAME = /^(localhost|127\.0\.0\.1|\[::1\])(?=:|$)/;

/** What follows the host's name, when the name is one of this machine's. */
function portOf(host: string): string | undefined {
  return OWN_NAME.test(host) ? host.replace(OWN_NAME, '') : undefined;
}

/**
 * Whether a request comes from a page of this server or of the app, or from no page at all. Any web site could
 * otherwise ask this machine through its visitors' browsers, under a name of its own that leads here.
 */
export function isFromOwnPage({ host = '', origin }: IncomingHttpHeaders, appOrigin?: string): boolean {
  const port = portOf(host);
  if (port === undefined) return false;
  return !origin || origin === appOrigin || portOf(origin.replace(/^http:\/\//, '')) === port;
}
