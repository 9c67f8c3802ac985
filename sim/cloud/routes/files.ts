import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { text } from '../input';

/** The file server. Names are looked up in the store and are never paths. */
export function addFiles(app: FastifyInstance, cloud: Cloud): void {
  app.get('/file/:name', async (request, reply) => {
    const file = cloud.files.read(text(request.params, 'name'));
    if (!file) return reply.callNotFound();
    return reply
      .header('cache-control', 'private, max-age=31536000, immutable')
      .header('x-content-type-options', 'nosniff')
      .type(file.type)
      .send(Buffer.from(file.body));
  });
}
