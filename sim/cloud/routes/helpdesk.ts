import type { FastifyInstance, FastifyRequest } from 'fastify';
import { isSame, serviceDigest } from '../ciphers/signatures';
import type { CloudClock } from '../clock';
import type { Cloud } from '../cloud';
import { Code, Refusal, wrongParameter } from '../envelope';
import { header } from '../gate';
import { HELP_CATEGORIES, HELP_SECTIONS, ISSUES } from '../help';
import { list, optionalText, record, text, wholeNumber } from '../input';
import { keys } from '../keys';
import { fileAddress, fileRoot } from './addresses';
import { isUpload, pictureType } from './uploads';

/** The services beside the cloud know their callers by a digest of a key and the time. */
export function checkServiceKey(request: FastifyRequest, key: string, clock: CloudClock): void {
  const timeStamp = header(request, 'timestamp');
  if (!timeStamp || !isSame(header(request, 'auth'), serviceDigest(key, timeStamp))) {
    throw new Refusal(Code.notPermitted, 'wrong auth');
  }
  if (!clock.isRecent(timeStamp)) throw new Refusal(Code.authenticationExpired, 'auth is too old');
}

/** The helpdesk says "200" where the cloud says 2000. */
function answer(data?: unknown) {
  return { code: '200', message: 'success', data };
}

const FEEDBACK_PRODUCTS = [
  { name: 'QIV Watch Kesto', deviceType: 'watch', model: 'KESTO', brand: 'QIV' },
  { name: 'Watch Kesto 2', deviceType: 'watch', model: 'KESTO2', brand: 'QIV' },
];

const INQUIRIES = [
  'SuggestionTowardProduct',
  'SuggestionTowardCallCenter',
  'SuggestionOtherComplaint',
  'TechnicalSupport',
];

function checkProduct(request: FastifyRequest): void {
  const model = header(request, 'model');
  if (!FEEDBACK_PRODUCTS.some((product) => product.model === model)) throw wrongParameter('model');
}

/** Help articles and feedback. */
export function addHelpdesk(app: FastifyInstance, cloud: Cloud): void {
  const post = (path: string, handle: (request: FastifyRequest) => unknown) =>
    app.post(path, async (request) => {
      checkServiceKey(request, keys.helpdesk, cloud.clock);
      return answer(handle(request));
    });

  post('/qiv/v1/getProducts', () => ({
    products: HELP_CATEGORIES.map((category_id) => ({ category_id })),
  }));

  post('/qiv/v1/sections/language/:language/categoryId/:categoryId', ({ params }) => {
    const model = HELP_CATEGORIES.indexOf(wholeNumber(params, 'categoryId'));
    if (model < 0) throw wrongParameter('categoryId');
    return HELP_SECTIONS.map(({ ids, name }) => ({ id: ids[model], name }));
  });

  post('/qiv/v1/articles/language/:language/sectionId/:sectionId', (request) => {
    const sectionId = text(request.params, 'sectionId');
    const section = HELP_SECTIONS.find(({ ids }) => ids.some((id) => String(id) === sectionId));
    if (!section) throw wrongParameter('sectionId');
    return section.articles.map(({ body, ...article }) => ({
      ...article,
      body: body.replace(/src="([\w-]+\.png)"/g, (_, name: string) => `src="${fileAddress(request, name)}"`),
      section_id: Number(sectionId),
    }));
  });

  post('/feedback-watch/v1/getProducts', () => FEEDBACK_PRODUCTS);
  post('/feedback-watch/v1/issueCategories', (request) => {
    checkProduct(request);
    if (!/^[a-z]{2,3}(-[a-z]{2})?$/.test(header(request, 'language'))) throw wrongParameter('language');
    return ISSUES;
  });
  post('/feedback-watch/v1/createTicket', (request) => {
    checkProduct(request);
    const inquiry = header(request, 'inquiry_type');
    if (!INQUIRIES.includes(inquiry)) throw wrongParameter('inquiry_type');
    const { comment, requester, custom_fields } = record(request.body, 'body');
    text(comment, 'body');
    text(requester, 'name');
    text(requester, 'email');
    for (const field of list(custom_fields, 'custom_fields')) {
      wholeNumber(field, 'id');
      list((field as { value?: unknown }).value, 'value');
    }
    cloud.reports.add('ticket', { inquiry, comment, requester, custom_fields }, cloud.now());
  });

  addScreenshots(app, cloud, post);
}

type Post = (path: string, handle: (request: FastifyRequest) => unknown) => void;

/** A screenshot first asks for a place, then goes there, then asks for its address. */
function addScreenshots(app: FastifyInstance, cloud: Cloud, post: Post): void {
  const places = new Map<string, string | undefined>();

  post('/feedback/user_images/uploads', (request) => {
    text(request.body, 'content_type');
    wholeNumber(request.body, 'file_size');
    const token = crypto.randomUUID();
    places.set(token, undefined);
    return { upload: { token, url: `${fileRoot(request)}/image-store/${token}`, headers: {} } };
  });

  app.addContentTypeParser(
    /^image\//,
    { parseAs: 'buffer' },
    async (_request: FastifyRequest, body: Buffer) => body,
  );
  app.put('/image-store/:token', async (request, reply) => {
    const token = text(request.params, 'token');
    // Phones judge this store by the status alone.
    if (!places.has(token) || !isUpload(request.body)) return reply.status(403).send();
    places.set(token, cloud.files.add(pictureType(request.body), request.body));
    return answer();
  });

  post('/feedback/generateImage', (request) => {
    const name = places.get(optionalText(request.body, 'token'));
    if (!name) throw wrongParameter('token');
    return fileAddress(request, name);
  });
}
