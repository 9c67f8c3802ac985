/*
 * Collects activation reports and logs from the app, and returns frequently asked questions. The
 * file of a log is saved on its own, and the report refers to it by name. The questions need a
 * temporary token on top of the usual headers, so the app has to call the token endpoint first.
 */
import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { keys } from '../keys';
import { getHeader, HEADERS_WITH_CLIENT_ID, STANDARD_HEADERS } from '../RequestAuthenticator';
import { readString, requireObject } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import { checkServiceKey } from './helpdesk';
import { isUploadedFile } from './uploads';

const QUESTIONS = [
  'How do I add a watch?',
  'Why does the watch lose the connection?',
  'How do I change the watch face?',
];

/**
 * Returns the description of a log. Browsers send it as a second file with JSON. Phones send it as a field, which has
 * already been parsed.
 */
function readLogDescription(body: unknown) {
  // Broken JSON and missing fields end in the same failure, which names `body` and not the single
  // field.
  try {
    const description = isUploadedFile(body) || typeof body === 'string' ? JSON.parse(String(body)) : body;
    return {
      description: readString(description, 'description'),
      pid: readString(description, 'pid'),
      swVersion: description.swVersion,
    };
  } catch {
    throw invalidParameterFailure('body');
  }
}

/** Adds the endpoints for activation reports, logs, and frequently asked questions. */
export function addReportRoutes(app: FastifyInstance, cloud: Cloud): void {
  app.post('/activation', async (request) => {
    checkServiceKey(request, keys.activation, cloud.clock);
    const body = requireObject(request.body, 'body');
    // The result isn't needed; the call is there to reject a report without this id.
    readString(body, 'user_pseudo_id');
    cloud.reports.addReport('activation', body, cloud.now());
    return successResponse();
  });

  app.post('/vm/v4/watch/user/appcrashlog', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, HEADERS_WITH_CLIENT_ID);
    const { file, body } = requireObject(request.body, 'body');
    if (!isUploadedFile(file)) throw invalidParameterFailure('file');
    // Read before the file is saved, so a bad description doesn't leave a file behind that no
    // report refers to.
    const description = readLogDescription(body);
    const name = cloud.files.saveFile('application/gzip', file);
    cloud.reports.addReport('log', { account: id, file: name, ...description }, cloud.now());
    return successResponse();
  });

  app.get('/vm/v4/watch/user/temporary-token', async (request) => {
    const { id, clientId } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    return successResponse({ temporaryToken: cloud.sessions.createToken(id, clientId, 'temporary') });
  });
  app.get('/vm/v4/watch/faq', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    cloud.sessions.verifyToken(getHeader(request, 'x-vm-temporarytoken'), 'temporary');
    // Ids start at 1, so the first question has id 1 although its index is 0.
    return successResponse({ list: QUESTIONS.map((question, index) => ({ id: index + 1, question })) });
  });
}
