/*
 * Serves help articles, takes feedback tickets and receives screenshots. Nearly all routes go
 * through addPostRoute, which checks the service key instead of a user session and wraps the
 * result in the helpdesk's own response format. Screenshots need three requests in order, linked
 * by a token in a map: one creates the token, the PUT stores the image under it, and the last
 * returns the image's URL. The PUT has no key check and relies on the token alone.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { createServiceDigest, isEqualInConstantTime } from '../ciphers/signatures';
import type { CloudClock } from '../clock';
import type { Cloud } from '../cloud';
import { HELP_CATEGORY_IDS, HELP_SECTIONS, ISSUES } from '../help';
import { keys } from '../keys';
import { getHeader } from '../RequestAuthenticator';
import { readInteger, readOptionalString, readString, requireArray, requireObject } from '../readInput';
import { invalidParameterFailure, RequestFailure, ResponseCode } from '../responses';
import { getFileUrl, getServerUrl } from './serverUrls';
import { detectImageType, isUploadedFile } from './uploads';

/**
 * Checks the headers of a request to the helpdesk or the activation service: a digest of the service's key and the
 * time.
 */
export function checkServiceKey(request: FastifyRequest, key: string, clock: CloudClock): void {
  const timeStamp = getHeader(request, 'timestamp');
  // The digest covers the time stamp, so it is checked before the age: a wrong digest gives
  // notPermitted, and a correct one with an old time gives authenticationExpired. A missing time
  // stamp is refused without computing a digest.
  if (!timeStamp || !isEqualInConstantTime(getHeader(request, 'auth'), createServiceDigest(key, timeStamp))) {
    throw new RequestFailure(ResponseCode.notPermitted, 'wrong auth');
  }
  if (!clock.isRecent(timeStamp))
    throw new RequestFailure(ResponseCode.authenticationExpired, 'auth is too old');
}

/** The helpdesk's code for success is "200" instead of 2000. */
function createHelpdeskResponse(data?: unknown) {
  return { code: '200', message: 'success', data };
}

const FEEDBACK_PRODUCTS = [
  { name: 'QIV Watch Kesto', deviceType: 'watch', model: 'KESTO', brand: 'QIV' },
  { name: 'Watch Kesto 2', deviceType: 'watch', model: 'KESTO2', brand: 'QIV' },
];

const INQUIRY_TYPES = [
  'SuggestionTowardProduct',
  'SuggestionTowardCallCenter',
  'SuggestionOtherComplaint',
  'TechnicalSupport',
];

function checkProduct(request: FastifyRequest): void {
  const model = getHeader(request, 'model');
  if (!FEEDBACK_PRODUCTS.some((product) => product.model === model)) throw invalidParameterFailure('model');
}

/** Adds the endpoints for help articles and feedback. */
export function addHelpdeskRoutes(app: FastifyInstance, cloud: Cloud): void {
  // Handlers must be synchronous, because their result becomes data without being awaited. An
  // error thrown by one rejects the async route and so reaches Fastify's error handling.
  const addPostRoute = (path: string, handleRequest: (request: FastifyRequest) => unknown) =>
    app.post(path, async (request) => {
      checkServiceKey(request, keys.helpdesk, cloud.clock);
      return createHelpdeskResponse(handleRequest(request));
    });

  addPostRoute('/qiv/v1/getProducts', () => ({
    products: HELP_CATEGORY_IDS.map((category_id) => ({ category_id })),
  }));

  addPostRoute('/qiv/v1/sections/language/:language/categoryId/:categoryId', ({ params }) => {
    // The position of the category selects the id within each section, so ids must follow the
    // order of HELP_CATEGORY_IDS. The second category, for example, takes ids[1] of each section.
    const modelIndex = HELP_CATEGORY_IDS.indexOf(readInteger(params, 'categoryId'));
    if (modelIndex < 0) throw invalidParameterFailure('categoryId');
    return HELP_SECTIONS.map(({ ids, name }) => ({ id: ids[modelIndex], name }));
  });

  addPostRoute('/qiv/v1/articles/language/:language/sectionId/:sectionId', (request) => {
    const sectionId = readString(request.params, 'sectionId');
    // A section has several ids, and each of them leads to the same articles. They are compared as
    // text, since the id comes from the path.
    const section = HELP_SECTIONS.find(({ ids }) => ids.some((id) => String(id) === sectionId));
    if (!section) throw invalidParameterFailure('sectionId');
    // Articles refer to images by bare file names, which are replaced by full URLs on this server.
    // Only names made of word characters and hyphens that end in .png are changed; other sources
    // stay as they are.
    return section.articles.map(({ body, ...article }) => ({
      ...article,
      body: body.replace(/src="([\w-]+\.png)"/g, (_, name: string) => `src="${getFileUrl(request, name)}"`),
      section_id: Number(sectionId),
    }));
  });

  addPostRoute('/feedback-watch/v1/getProducts', () => FEEDBACK_PRODUCTS);
  addPostRoute('/feedback-watch/v1/issueCategories', (request) => {
    checkProduct(request);
    // Only lowercase is accepted: en and en-us pass, en-US does not.
    if (!/^[a-z]{2,3}(-[a-z]{2})?$/.test(getHeader(request, 'language')))
      throw invalidParameterFailure('language');
    return ISSUES;
  });
  addPostRoute('/feedback-watch/v1/createTicket', (request) => {
    checkProduct(request);
    const inquiry = getHeader(request, 'inquiry_type');
    if (!INQUIRY_TYPES.includes(inquiry)) throw invalidParameterFailure('inquiry_type');
    const { comment, requester, custom_fields } = requireObject(request.body, 'body');
    // The results are not used; these calls reject a ticket whose text, name or email is missing.
    // The objects are stored as they were sent.
    readString(comment, 'body');
    readString(requester, 'name');
    readString(requester, 'email');
    for (const field of requireArray(custom_fields, 'custom_fields')) {
      // Throws if the field is not an object with an integer id, so reading value on the next line
      // can't fail on null.
      readInteger(field, 'id');
      requireArray((field as { value?: unknown }).value, 'value');
    }
    cloud.reports.addReport('ticket', { inquiry, comment, requester, custom_fields }, cloud.now());
  });

  addScreenshotRoutes(app, cloud, addPostRoute);
}

type AddPostRoute = (path: string, handleRequest: (request: FastifyRequest) => unknown) => void;

/**
 * Adds the endpoints for screenshots. The app requests an upload URL, uploads the image there, and then requests the
 * URL of the stored image.
 */
function addScreenshotRoutes(app: FastifyInstance, cloud: Cloud, addPostRoute: AddPostRoute): void {
  // A token maps to undefined from its creation until the upload, and to a file name afterwards.
  // The map is held in memory, so tokens don't outlast the process.
  const fileNamesByToken = new Map<string, string | undefined>();

  addPostRoute('/feedback/user_images/uploads', (request) => {
    readString(request.body, 'content_type');
    readInteger(request.body, 'file_size');
    const token = crypto.randomUUID();
    fileNamesByToken.set(token, undefined);
    return { upload: { token, url: `${getServerUrl(request)}/image-store/${token}`, headers: {} } };
  });

  // Fastify parses only JSON and plain text by itself and would answer an image with status 415.
  // This parser hands the bytes on as a buffer.
  app.addContentTypeParser(
    /^image\//,
    { parseAs: 'buffer' },
    async (_request: FastifyRequest, body: Buffer) => body,
  );
  app.put('/image-store/:token', async (request, reply) => {
    const token = readString(request.params, 'token');
    // The app checks only the HTTP status of this response.
    if (!fileNamesByToken.has(token) || !isUploadedFile(request.body)) return reply.status(403).send();
    fileNamesByToken.set(token, cloud.files.saveFile(detectImageType(request.body), request.body));
    return createHelpdeskResponse();
  });

  addPostRoute('/feedback/generateImage', (request) => {
    // Here get is enough: an unknown token and one without an uploaded image both give undefined,
    // and both are rejected.
    const fileName = fileNamesByToken.get(readOptionalString(request.body, 'token'));
    if (!fileName) throw invalidParameterFailure('token');
    return getFileUrl(request, fileName);
  });
}
