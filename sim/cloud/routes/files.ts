import type { FastifyInstance, FastifyReply } from 'fastify';
import type { Cloud } from '../cloud';
import { generateFile } from '../generatedFiles';
import { readString } from '../readInput';
import type { StoredFile } from '../store/files';

function sendFile(response: FastifyReply, file: StoredFile | undefined) {
  if (!file) return response.callNotFound();
  return response
    .header('cache-control', 'private, max-age=86400')
    .header('x-content-type-options', 'nosniff')
    .type(file.type)
    .send(Buffer.from(file.body));
}

/** Adds the file server. File names are looked up in the database and are never used as paths. */
export function addFileRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.get('/file/:name', async (request, reply) => {
    const name = readString(request.params, 'name');
    return sendFile(reply, generateFile(name) ?? cloud.files.findFile(name));
  });

  // The app has this URL built in, for watches with an unknown colour.
  app.get('/file/2023-09-22/abd0be40c0b34a7d94aff7dd6a2361de.png', async (_request, reply) =>
    sendFile(reply, generateFile('watch-2195045234-01.png')),
  );
}
