import type { FastifyRequest } from 'fastify';

/** Addresses of this server, as the asking phone can reach it. */
export function getFileUrl(request: FastifyRequest, name: string): string {
  return `${getServerUrl(request)}/file/${name}`;
}

export function getServerUrl(request: FastifyRequest): string {
  return `${request.protocol}://${request.host}`;
}

/** The regional host that a login names: this server again, by its other name. */
export function getRegionalHost(request: FastifyRequest): string {
  return request.host.replace(/^localhost\b/, '127.0.0.1');
}

export function getBrokerUrl(request: FastifyRequest): string {
  return `${request.protocol === 'https' ? 'wss' : 'ws'}://${request.host}/mqtt`;
}
