/*
 * Lets a user browse the store's watch faces, add and remove them, and keep custom faces made from
 * uploaded images. Store faces come from the constant FACES; the database adds only which account
 * has which face and how often each was downloaded. List routes narrow FACES down, cut out a page
 * and pass it to createFaceEntries, which picks the language and builds the URLs. Custom faces
 * take a separate path, as their images are stored files that must be deleted along with them.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Cloud } from '../cloud';
import { createFaceFile } from '../faceFiles';
import { FACES, type Face, type FaceLanguage } from '../faces';
import type { LocalTimeConverter } from '../localTime';
import { STANDARD_HEADERS } from '../RequestAuthenticator';
import { readInteger, readOptionalString, readString, requireArray } from '../readInput';
import { invalidParameterFailure, successResponse } from '../responses';
import type { CustomFace } from '../store/faces';
import { getProduct } from './catalogue';
import { getFileUrl } from './serverUrls';
import { detectImageType, isUploadedFile } from './uploads';

/**
 * Rounds up, so a file of 1 byte counts as 1 and one of 1025 bytes as 2.
 */
const toKilobytes = (bytes: number) => Math.ceil(bytes / 1024);

function getFaceLanguage(request: FastifyRequest): FaceLanguage {
  // Any region other than zh-CN, including a missing one, gets English texts.
  return readOptionalString(request.query, 'region') === 'zh-CN' ? 'zh-CN' : 'en-US';
}

/** Returns undefined for watch faces that aren't from the store, which are built-in and custom ones. */
function findRequestedFace({ params }: FastifyRequest): Face | undefined {
  // Text that is not a number becomes NaN, which equals no id, so the result is undefined and the
  // request doesn't fail here.
  const id = Number(readOptionalString(params, 'id'));
  return FACES.find((face) => face.id === id);
}

/**
 * Pages are counted from 1. With the default size of 12, page 2 is slice(12, 24), and a page past
 * the end is an empty list.
 */
function getPage<Item>(items: readonly Item[], query: unknown, pageParam: string): Item[] {
  const pageSize = readInteger(query, 'pageSize', 12);
  const pageNumber = readInteger(query, pageParam, 1);
  return items.slice((pageNumber - 1) * pageSize, pageNumber * pageSize);
}

/** Adds the endpoints for the store's watch faces, and for those that the user has added. */
export function addFaceRoutes(app: FastifyInstance, cloud: Cloud): void {
  const createFaceEntries = (request: FastifyRequest, faces: readonly Face[]) => {
    // Counted once for the whole list rather than per face. Faces that the map lacks are shown
    // with 0 downloads.
    const downloadCounts = cloud.faces.countDownloadsByFace();
    const language = getFaceLanguage(request);
    return faces.map((face) => ({
      id: face.id,
      pid: face.pid,
      name: face.name[language],
      style: face.style[language],
      image: getFileUrl(request, `face-${face.id}.png`),
      aodImage: getFileUrl(request, `face-${face.id}-dimmed.png`),
      file: getFileUrl(request, `face-${face.id}.bin`),
      size: toKilobytes(createFaceFile(face).length),
      downloads: downloadCounts.get(face.id) ?? 0,
    }));
  };
  const getFacesOfModel = (request: FastifyRequest) => {
    const pid = readString(request.query, 'pid');
    return FACES.filter((face) => face.pid === pid);
  };

  app.get('/vm/v4/watch/user/dial/all', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    return successResponse({
      list: createFaceEntries(request, getPage(getFacesOfModel(request), request.query, 'currentPage')),
    });
  });

  app.get('/vm/v4/watch/user/dial/search', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const language = getFaceLanguage(request);
    const keyword = readOptionalString(request.query, 'keyword').toLowerCase();
    // Name and style are joined, so the keyword may occur in either of them. An empty keyword is
    // contained in every text and thus returns all faces of the model.
    const matchingFaces = getFacesOfModel(request).filter(({ name, style }) =>
      `${name[language]} ${style[language]}`.toLowerCase().includes(keyword),
    );
    return successResponse({
      list: createFaceEntries(request, getPage(matchingFaces, request.query, 'currentPage')),
    });
  });

  app.get('/vm/v4/watch/user/dial/owned', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const faces = getFacesOfModel(request);
    // Starts from the added ids to keep their order. An id that belongs to another model finds no
    // face, and flatMap drops the empty array that takes its place.
    const ownedFaces = cloud.faces
      .getAddedFaceIds(id)
      .flatMap((faceId) => faces.find((face) => face.id === faceId) ?? []);
    return successResponse({
      list: createFaceEntries(request, getPage(ownedFaces, request.query, 'pageNum')),
    });
  });

  app.get('/vm/v4/watch/user/dial/region/batch', async (request) => {
    cloud.authenticator.authenticate(request, { keyId: true, tokens: 'session' });
    const ids = readString(request.query, 'ids').split(',').map(Number);
    const faces = ids.flatMap((id) => FACES.find((face) => face.id === id) ?? []);
    // Entries are made one for one from faces, so the index leads back to the face and its texts
    // in both languages. It would not fit ids, from which unknown ones have already been dropped.
    // The name and style in a single language are taken out, since dialInfos holds them per
    // region.
    const entries = createFaceEntries(request, faces).map(({ name, style, ...entry }, index) => ({
      ...entry,
      country: '',
      imageHeight: 0,
      imageWidth: 0,
      lastDownloadTime: '',
      dialInfos: (['en-US', 'zh-CN'] as const).map((region) => ({
        name: faces[index]?.name[region] ?? name,
        style: faces[index]?.style[region] ?? style,
        describe: '',
        tag: '',
        region,
      })),
    }));
    return successResponse(entries);
  });

  // Fastify prefers fixed paths to parameters, so words such as all, search and owned are not
  // taken for an id here.
  app.get('/vm/v4/watch/user/dial/:id', async (request) => {
    cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const face = findRequestedFace(request);
    // For an id that is not in the store, the response is a success without data.
    return successResponse(face && createFaceEntries(request, [face])[0]);
  });

  app.post('/vm/v4/watch/user/dial/:id/add', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const face = findRequestedFace(request);
    // The pid must match the face, so a face made for one model can't be added under the other.
    if (!face || face.pid !== readString(request.query, 'pid')) throw invalidParameterFailure('id or pid');
    cloud.faces.addFaceToAccount(id, face.id, cloud.now());
    return successResponse();
  });

  app.delete('/vm/v4/watch/user/dial/delete/batch', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // Each element is wrapped in an object because readInteger reads a named field. All elements
    // are read before anything is removed, so one invalid id rejects the whole list.
    const faceIds = requireArray(request.body, 'body').map((faceId) => readInteger({ faceId }, 'faceId'));
    cloud.faces.removeFacesFromAccount(id, faceIds);
    return successResponse();
  });

  addCustomFaceRoutes(app, cloud);
}

/** Adds the endpoints for custom faces, which are made from the user's images. */
function addCustomFaceRoutes(app: FastifyInstance, cloud: Cloud): void {
  const createCustomFaceEntry = (
    request: FastifyRequest,
    face: CustomFace,
    timeConverter: LocalTimeConverter,
  ) => {
    // These two are taken out because they are sent in another form: the stored file name as a
    // URL, and the time as text in the user's time zone.
    const { image, addedAt, ...rest } = face;
    return {
      ...rest,
      style: '',
      image: getFileUrl(request, image),
      file: getFileUrl(request, image),
      size: toKilobytes(cloud.files.findFile(image)?.body.length ?? 0),
      downloads: 1,
      country: '',
      region: '',
      imageHeight: 0,
      imageWidth: 0,
      lastDownloadTime: timeConverter.format(addedAt),
    };
  };

  const customFacePath = '/vm/v4/watch/user/dial/custom/auth';
  app.get(customFacePath, async (request) => {
    const account = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    const face = cloud.faces.findCustomFace(account.id, readString(request.query, 'pid'));
    return successResponse({
      list: face ? [createCustomFaceEntry(request, face, cloud.getTimeConverter(account))] : [],
    });
  });

  app.post(customFacePath, async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // getProduct rejects unknown models. The number is turned back into a string because custom
    // faces are saved and looked up by a text pid.
    const pid = String(getProduct(readInteger(request.query, 'pid')).pid);
    // The body may be absent, so the image is read without assuming an object, and the next check
    // rejects what is not an uploaded file.
    const image = (request.body as Record<string, unknown> | undefined)?.image;
    if (!isUploadedFile(image)) throw invalidParameterFailure('image');
    const type = detectImageType(image);

    // One transaction covers the new image, the face that refers to it and the removal of the old
    // image, so that they take effect together.
    cloud.database.runInTransaction(() => {
      // Looked up before saving, because afterwards the same account and pid can lead to the new
      // face, and the name of the old image would be lost.
      const previousFace = cloud.faces.findCustomFace(id, pid);
      cloud.faces.saveCustomFace(id, {
        pid,
        name: readOptionalString(request.body, 'name'),
        describe: readOptionalString(request.body, 'describe'),
        tag: readOptionalString(request.body, 'tag'),
        customIndex: readInteger(request.body, 'customIndex', 999),
        image: cloud.files.saveFile(type, image),
        addedAt: cloud.now(),
      });
      if (previousFace) cloud.files.deleteFile(previousFace.image);
    });
    return successResponse();
  });

  app.delete('/vm/v4/watch/user/dial/custom/:id', async (request) => {
    const { id } = cloud.authenticator.authenticate(request, STANDARD_HEADERS);
    // Deleting needs both the account and the face id, and returns the name of the image. Without
    // a name there was nothing to delete, and the request is rejected; otherwise the file has to
    // go as well.
    const image = cloud.faces.deleteCustomFace(id, readInteger(request.params, 'id'));
    if (!image) throw invalidParameterFailure('id');
    cloud.files.deleteFile(image);
    return successResponse();
  });
}
