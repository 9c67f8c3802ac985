/*
 * Assembles the cloud from its parts and runs it as a Fastify server. A request passes the check
 * of its headers, then the body parsers and the fault hooks, and reaches a route; whatever is
 * thrown on the way is turned into a response by the error handler. `createCloud` does all of this
 * without a port, so that tests can inject requests, and `startCloud` adds listening. Modules are
 * evaluated in the order of their imports, so `./environment` has to stay first to take effect
 * before the others load.
 */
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
import { addFaultHooks } from './faults';
import { isTrustedRequest } from './isTrustedRequest';
import { PushBroker } from './push';
import { RequestFailure, ResponseCode } from './responses';
import { addAccountRoutes } from './routes/account';
import { addCatalogueRoutes } from './routes/catalogue';
import { addFaceRoutes } from './routes/faces';
import { addFileRoutes } from './routes/files';
import { addHelpdeskRoutes } from './routes/helpdesk';
import { addLoginRoutes } from './routes/login';
import { addMapRoutes } from './routes/maps';
import { addPasswordResetRoutes } from './routes/passwordReset';
import { addProfileRoutes } from './routes/profile';
import { addRecordRoutes } from './routes/records';
import { addReportRoutes } from './routes/reports';
import { addSimulationRoutes } from './routes/simulation';
import { addStatisticsRoutes } from './routes/statistics';
import { addWatchRoutes } from './routes/watches';
import { addWatchServiceRoutes } from './routes/watchServices';
import { addWebsiteRoutes } from './routes/website';
import { addWorkoutRoutes } from './routes/workouts';

/**
 * Applies to the body as received and again to its decompressed size.
 */
const MAX_BODY_BYTES = 8 * 1024 * 1024;

export interface CloudOptions {
  /** Folder of the database. */
  dataFolder: string;
  /** Folder of the built app, which is served at "/". */
  appFolder?: string;
  /** Origin of the app's pages, if another server provides them. */
  appOrigin?: string;
  /** Whether to add the demo account, with several months of data. */
  withDemoAccount?: boolean;
  /**
   * Source of the current time in milliseconds, which lets a caller control the clock.
   */
  now?: () => number;
}

/**
 * A cloud that is ready for requests. Whoever created it has to call `close`, which also closes
 * the database.
 */
export interface RunningCloud {
  app: FastifyInstance;
  cloud: Cloud;
  close(): Promise<void>;
}

/**
 * These functions share one signature, so a loop can call them. The simulation routes are added
 * separately because they also need the faults.
 */
const ROUTE_GROUPS = [
  addLoginRoutes,
  addAccountRoutes,
  addPasswordResetRoutes,
  addProfileRoutes,
  addCatalogueRoutes,
  addWatchRoutes,
  addRecordRoutes,
  addStatisticsRoutes,
  addWorkoutRoutes,
  addFaceRoutes,
  addWatchServiceRoutes,
  addHelpdeskRoutes,
  addReportRoutes,
  addWebsiteRoutes,
  addMapRoutes,
  addFileRoutes,
];

/** Parses JSON as the app sends it: it may be compressed with gzip, or empty. */
function addJsonParser(app: FastifyInstance): void {
  // The two arguments make the parser reject JSON with the keys `__proto__` or `constructor`
  // instead of dropping them.
  const parse = app.getDefaultJsonParser('error', 'error');
  // The body has to arrive as bytes, because decoding gzip data as text would damage it.
  app.addContentTypeParser('application/json', { parseAs: 'buffer' }, (request, body, done) => {
    if (body.length === 0) {
      // The default parser would fail on an empty body. Handlers get `undefined` instead, and
      // those that need a body refuse it themselves.
      done(null, undefined);
      return;
    }
    try {
      const isCompressed = request.headers['content-encoding'] === 'gzip';
      // The body limit of the server counts compressed bytes, and a small body can expand
      // enormously. Above the limit, `gunzipSync` throws, and the request fails as invalid.
      const json = isCompressed ? gunzipSync(body, { maxOutputLength: MAX_BODY_BYTES }) : Buffer.from(body);
      void parse(request, json.toString('utf8'), done);
    } catch {
      // Reached when decompression fails. Errors in the JSON itself are reported by `parse`
      // through `done`.
      done(new RequestFailure(ResponseCode.invalidParameter, 'invalid body'));
    }
  });
}

/** Sends errors with HTTP status 200, like all responses. Only unexpected errors are logged. */
function addErrorHandlers(app: FastifyInstance): void {
  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (error instanceof RequestFailure) return reply.status(200).send(error.toResponse());
    // An error without a status counts as 500, hence as unexpected, unless its message mentions
    // multipart. A body that is too large has the status 413 and so becomes `invalidParameter`.
    const isBadRequest = (error.statusCode ?? 500) < 500 || /multipart/i.test(error.message);
    if (isBadRequest) {
      return reply.status(200).send({ code: ResponseCode.invalidParameter, message: error.message });
    }
    console.error(error);
    return reply.status(200).send({ code: ResponseCode.serverError, message: 'server error' });
  });
  // Unlike the errors above, an unknown path does get a real HTTP 404.
  app.setNotFoundHandler((_request, reply) => reply.status(404).send({ code: 404, message: 'not found' }));
}

/** Creates the cloud without opening a port. */
export async function createCloud(options: CloudOptions): Promise<RunningCloud> {
  const push = await PushBroker.create();
  const cloud = new Cloud(options.dataFolder, new CloudClock(options.now), push);
  if (options.withDemoAccount) addDemoAccount(cloud);
  // Without `forceCloseConnections`, idle keep-alive connections could delay `close`.
  const app = fastify({ bodyLimit: MAX_BODY_BYTES, forceCloseConnections: true });

  // Added before the CORS plugin, so a refused request ends here, without CORS headers. Sending
  // the reply in the hook keeps the handler from running.
  app.addHook('onRequest', async ({ headers }, reply) => {
    if (!isTrustedRequest(headers, options.appOrigin)) await reply.status(403).send({ code: 403 });
  });
  await app.register(cors, { origin: true, methods: ['GET', 'POST', 'PUT', 'DELETE'] });
  await app.register(formbody);
  // With "keyValues", the body holds plain values: text for fields and a `Buffer` for files, which
  // is what `isUploadedFile` checks for.
  await app.register(multipart, { attachFieldsToBody: 'keyValues', limits: { files: 2, fields: 20 } });
  addJsonParser(app);
  addErrorHandlers(app);
  // The hooks and the simulation routes share this object, which is how a fault set through a
  // route reaches later requests.
  const faults = addFaultHooks(app);
  for (const addRoutes of ROUTE_GROUPS) addRoutes(app, cloud);
  addSimulationRoutes(app, cloud, faults);
  // The files are served by a wildcard route, and the router prefers the more specific API paths.
  if (options.appFolder) await app.register(fastifyStatic, { root: options.appFolder });

  // The broker works on the HTTP server directly, where Fastify's hooks don't run for upgraded
  // connections. The check of the headers is therefore handed over again.
  push.attachTo(app.server, {
    canConnect: ({ headers }) => isTrustedRequest(headers, options.appOrigin),
    findPushToken: (placeId) => cloud.accounts.findById(Number(placeId))?.pushToken,
    getMissedMessage: (accountId, clientId) => cloud.getMissedMessage(accountId, clientId),
  });

  const close = async () => {
    // The order matters: requests that are still running may use the database, so it closes last,
    // after the broker and the server.
    await push.close();
    await app.close();
    cloud.database.close();
  };
  return { app, cloud, close };
}

/** Creates the cloud and opens its port. */
export async function startCloud({ port, ...options }: CloudOptions & { port: number }) {
  const runningCloud = await createCloud(options);
  // Binding to "localhost" keeps the port unreachable from other machines.
  await runningCloud.app.listen({ port, host: 'localhost' });
  return runningCloud;
}
