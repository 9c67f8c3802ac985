import type { FastifyRequest } from 'fastify';

/** Returns the URL of a file, with the host name under which the phone reaches this server. */
export function getFileUrl(request: FastifyRequest, name: string): string {
  return `${getServerUrl(request)}/file/${name}`;
}

export function getServerUrl(request: FastifyRequest): string {
  return `${request.protocol}://${request.host}`;
}

/** Returns the regional host for the login response. It's this server under its other name. */
export function getRegionalHost(request: FastifyRequest): string {
  return request.host.replace(/^localhost\b/, '127.0.0.1');
}

export function getBrokerUrl(request: FastifyRequest): string {
  return `${request.protocol === 'https' ? 'wss' : 'ws'}://${request.host}/mqtt`;
}
