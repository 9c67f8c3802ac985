import './environment';
import { gunzipSync } from 'node:zlib';
import cors from '@fastify/cors';
import formbody from '@fastify/formbody';
import multipart from '@fastify/multipart';
import fastifyStatic from '@fastify/static';
import fastify, { type FastifyInstance } from 'fastify';
import { CloudClock } from './clock';
import { Cloud } from './cloud';
import { addDemoAccount } from './demo';
import { Code, Refusal } from './envelope';
import { applyFaults } from './faults';
import { isFromOwnPage } from './ownPages';
import { Push } from './push';
import { addAccount } from './routes/account';
import { addCatalogue } from './routes/catalogue';
import { addFaces } from './routes/faces';
import { addFiles } from './routes/files';
import { addHelpdesk } from './routes/helpdesk';
import { addLogin } from './routes/login';
import { addMaps } from './routes/maps';
import { addPasswordReset } from './routes/passwordReset';
import { addProfile } from './routes/profile';
import { addRecords } from './routes/records';
import { addReports } from './routes/reports';
import { addSimulation } from './routes/simulation';
import { addStatistics } from './routes/statistics';
import { addWatches } from './routes/watches';
import { addWatchServices } from './routes/watchServices';
import { addWebsite } from './routes/website';
import { addWorkouts } from './routes/workouts';

const LARGEST_BODY = 8 * 1024 * 1024;

export interface CloudOptions {
  /** Where everything is kept. */
  dataFolder: string;
  /** The built app, served at "/". */
  appFolder?: string;
  /** Where the app's pages come from when they are not served here. */
  appOrigin?: string;
  /** Puts an account in that has been in use for months. */
  withDemoAccount?: boolean;
  now?: () => number;
}

export interface RunningCloud {
  app: FastifyInstance;
  cloud: Cloud;
  close(): Promise<void>;
}

const ROUTES = [
  addLogin,
  addAccount,
  addPasswordReset,
  addProfile,
  addCatalogue,
  addWatches,
  addRecords,
  addStatistics,
  addWorkouts,
  addFaces,
  addWatchServices,
  addHelpdesk,
  addReports,
  addWebsite,
  addMaps,
  addFiles,
];

/** JSON as the app sends it: gzipped or not, and sometimes announced but empty. */
function readJson(app: FastifyInstance): void {
  const parse = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser('application/json', { parseAs: 'buffer' }, (request, body, done) => {
    if (body.length === 0) {
      done(null, undefined);
      return;
    }
    try {
      const isPacked = request.headers['content-encoding'] === 'gzip';
      const plain = isPacked ? gunzipSync(body, { maxOutputLength: LARGEST_BODY }) : Buffer.from(body);
      void parse(request, plain.toString('utf8'), done);
    } catch {
      done(new Refusal(Code.wrongParameter, 'unreadable body'));
    }
  });
}

/** Refusals are answers like any other; only what nobody foresaw is written down. */
function answerErrors(app: FastifyInstance): void {
  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (error instanceof Refusal) return reply.status(200).send(error.envelope());
    const isBadRequest = (error.statusCode ?? 500) < 500 || /multipart/i.test(error.message);
    if (isBadRequest) {
      return reply.status(200).send({ code: Code.wrongParameter, message: error.message });
    }
    console.error(error);
    return reply.status(200).send({ code: Code.serverError, message: 'server error' });
  });
  app.setNotFoundHandler((_request, reply) => reply.status(404).send({ code: 404, message: 'not found' }));
}

/** Builds the cloud without opening a port. */
export async function createCloud(options: CloudOptions): Promise<RunningCloud> {
  const push = await Push.create();
  const cloud = new Cloud(options.dataFolder, new CloudClock(options.now), push);
  if (options.withDemoAccount) addDemoAccount(cloud);
  const app = fastify({ bodyLimit: LARGEST_BODY, forceCloseConnections: true });

  app.addHook('onRequest', async ({ headers }, reply) => {
    if (!isFromOwnPage(headers, options.appOrigin)) await reply.status(403).send({ code: 403 });
  });
  await app.register(cors, { origin: true, methods: ['GET', 'POST', 'PUT', 'DELETE'] });
  await app.register(formbody);
  await app.register(multipart, { attachFieldsToBody: 'keyValues', limits: { files: 2, fields: 20 } });
  readJson(app);
  answerErrors(app);
  const faults = applyFaults(app);
  for (const add of ROUTES) add(app, cloud);
  addSimulation(app, cloud, faults);
  if (options.appFolder) await app.register(fastifyStatic, { root: options.appFolder });

  push.attach(app.server, {
    isWelcome: ({ headers }) => isFromOwnPage(headers, options.appOrigin),
    pushToken: (placeId) => cloud.accounts.withId(Number(placeId))?.pushToken,
    missedBy: (accountId, clientId) => cloud.missedBy(accountId, clientId),
  });

  const close = async () => {
    await push.close();
    await app.close();
    cloud.database.close();
  };
  return { app, cloud, close };
}

export async function startCloud({ port, ...options }: CloudOptions & { port: number }) {
  const running = await createCloud(options);
  await running.app.listen({ port, host: 'localhost' });
  return running;
}
