import type { FastifyRequest } from 'fastify';

/** Addresses of this server, as the asking phone can reach it. */
export function fileAddress(request: FastifyRequest, name: string): string {
  return `${fileRoot(request)}/file/${name}`;
}

export function fileRoot(request: FastifyRequest): string {
  return `${request.protocol}://${request.host}`;
}

/** The regional host that a login names: this server again, by its other name. */
export function regionalHost(request: FastifyRequest): string {
  return request.host.replace(/^localhost\b/, '127.0.0.1');
}

export function brokerAddress(request: FastifyRequest): string {
  return `${request.protocol === 'https' ? 'wss' : 'ws'}://${request.host}/mqtt`;
}
