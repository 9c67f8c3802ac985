import type { FastifyInstance } from 'fastify';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { header, standard, withClient } from '../gate';
import { record, text } from '../input';
import { keys } from '../keys';
import { checkServiceKey } from './helpdesk';
import { isUpload } from './uploads';

const QUESTIONS = [
  'How do I add a watch?',
  'Why does the watch lose the connection?',
  'How do I change the watch face?',
];

/** A browser sends the JSON as a second file, a phone as a field, which has been read already. */
function readAbout(body: unknown) {
  try {
    const about = isUpload(body) || typeof body === 'string' ? JSON.parse(String(body)) : body;
    return { description: text(about, 'description'), pid: text(about, 'pid'), swVersion: about.swVersion };
  } catch {
    throw wrongParameter('body');
  }
}

/** What phones report to the maker, and the cloud's own short list of questions. */
export function addReports(app: FastifyInstance, cloud: Cloud): void {
  app.post('/activation', async (request) => {
    checkServiceKey(request, keys.activation, cloud.clock);
    const body = record(request.body, 'body');
    text(body, 'user_pseudo_id');
    cloud.reports.add('activation', body, cloud.now());
    return success();
  });

  app.post('/vm/v4/watch/user/appcrashlog', async (request) => {
    const { id } = cloud.gate.account(request, withClient);
    const { file, body } = record(request.body, 'body');
    if (!isUpload(file)) throw wrongParameter('file');
    const about = readAbout(body);
    const name = cloud.files.add('application/gzip', file);
    cloud.reports.add('log', { account: id, file: name, ...about }, cloud.now());
    return success();
  });

  app.get('/vm/v4/watch/user/temporary-token', async (request) => {
    const { id, clientId } = cloud.gate.account(request, standard);
    return success({ temporaryToken: cloud.sessions.issue(id, clientId, 'temporary') });
  });
  app.get('/vm/v4/watch/faq', async (request) => {
    cloud.gate.account(request, standard);
    cloud.sessions.accountOf(header(request, 'x-vm-temporarytoken'), 'temporary');
    return success({ list: QUESTIONS.map((question, index) => ({ id: index + 1, question })) });
  });
}
