import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { Cloud } from '../cloud';
import { success, wrongParameter } from '../envelope';
import { faceFile } from '../faceFiles';
import { FACES, type Face, type Region } from '../faces';
import { standard } from '../gate';
import { list, optionalText, text, wholeNumber } from '../input';
import type { LocalTime } from '../localTime';
import type { CustomFace } from '../store/faces';
import { fileAddress } from './addresses';
import { productWith } from './catalogue';
import { isUpload, pictureType } from './uploads';

const kilobytes = (bytes: number) => Math.ceil(bytes / 1024);

function regionOf(request: FastifyRequest): Region {
  return optionalText(request.query, 'region') === 'zh-CN' ? 'zh-CN' : 'en-US';
}

/** A watch has faces that the market doesn't know: built-in ones, and the user's own. */
function requestedFace({ params }: FastifyRequest): Face | undefined {
  const id = Number(optionalText(params, 'id'));
  return FACES.find((face) => face.id === id);
}

function page<Item>(items: readonly Item[], query: unknown, numberName: string): Item[] {
  const size = wholeNumber(query, 'pageSize', 12);
  const number = wholeNumber(query, numberName, 1);
  return items.slice((number - 1) * size, number * size);
}

/** The face market, and the faces that people have. */
export function addFaces(app: FastifyInstance, cloud: Cloud): void {
  const facesFor = (request: FastifyRequest, faces: readonly Face[]) => {
    const downloads = cloud.faces.downloads();
    const region = regionOf(request);
    return faces.map((face) => ({
      id: face.id,
      pid: face.pid,
      name: face.name[region],
      style: face.style[region],
      image: fileAddress(request, `face-${face.id}.png`),
      aodImage: fileAddress(request, `face-${face.id}-dimmed.png`),
      file: fileAddress(request, `face-${face.id}.bin`),
      size: kilobytes(faceFile(face).length),
      downloads: downloads.get(face.id) ?? 0,
    }));
  };
  const ofModel = (request: FastifyRequest) => {
    const pid = text(request.query, 'pid');
    return FACES.filter((face) => face.pid === pid);
  };

  app.get('/vm/v4/watch/user/dial/all', async (request) => {
    cloud.gate.account(request, standard);
    return success({ list: facesFor(request, page(ofModel(request), request.query, 'currentPage')) });
  });

  app.get('/vm/v4/watch/user/dial/search', async (request) => {
    cloud.gate.account(request, standard);
    const region = regionOf(request);
    const keyword = optionalText(request.query, 'keyword').toLowerCase();
    const found = ofModel(request).filter(({ name, style }) =>
      `${name[region]} ${style[region]}`.toLowerCase().includes(keyword),
    );
    return success({ list: facesFor(request, page(found, request.query, 'currentPage')) });
  });

  app.get('/vm/v4/watch/user/dial/owned', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const faces = ofModel(request);
    const owned = cloud.faces.owned(id).flatMap((faceId) => faces.find((face) => face.id === faceId) ?? []);
    return success({ list: facesFor(request, page(owned, request.query, 'pageNum')) });
  });

  app.get('/vm/v4/watch/user/dial/region/batch', async (request) => {
    cloud.gate.account(request, { keyId: true, tokens: 'session' });
    const ids = text(request.query, 'ids').split(',').map(Number);
    const faces = ids.flatMap((id) => FACES.find((face) => face.id === id) ?? []);
    const records = facesFor(request, faces).map(({ name, style, ...record }, index) => ({
      ...record,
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
    return success(records);
  });

  app.get('/vm/v4/watch/user/dial/:id', async (request) => {
    cloud.gate.account(request, standard);
    const face = requestedFace(request);
    return success(face && facesFor(request, [face])[0]);
  });

  app.post('/vm/v4/watch/user/dial/:id/add', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const face = requestedFace(request);
    if (!face || face.pid !== text(request.query, 'pid')) throw wrongParameter('id or pid');
    cloud.faces.add(id, face.id, cloud.now());
    return success();
  });

  app.delete('/vm/v4/watch/user/dial/delete/batch', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const faceIds = list(request.body, 'body').map((faceId) => wholeNumber({ faceId }, 'faceId'));
    cloud.faces.remove(id, faceIds);
    return success();
  });

  addCustomFaces(app, cloud);
}

/** Faces with a picture of the person's own. */
function addCustomFaces(app: FastifyInstance, cloud: Cloud): void {
  const customRecord = (request: FastifyRequest, face: CustomFace, localTime: LocalTime) => {
    const { image, addedAt, ...rest } = face;
    return {
      ...rest,
      style: '',
      image: fileAddress(request, image),
      file: fileAddress(request, image),
      size: kilobytes(cloud.files.read(image)?.body.length ?? 0),
      downloads: 1,
      country: '',
      region: '',
      imageHeight: 0,
      imageWidth: 0,
      lastDownloadTime: localTime.text(addedAt),
    };
  };

  const path = '/vm/v4/watch/user/dial/custom/auth';
  app.get(path, async (request) => {
    const account = cloud.gate.account(request, standard);
    const face = cloud.faces.custom(account.id, text(request.query, 'pid'));
    return success({ list: face ? [customRecord(request, face, cloud.localTime(account))] : [] });
  });

  app.post(path, async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const pid = String(productWith(wholeNumber(request.query, 'pid')).pid);
    const picture = (request.body as Record<string, unknown> | undefined)?.image;
    if (!isUpload(picture)) throw wrongParameter('image');
    const type = pictureType(picture);

    cloud.database.transaction(() => {
      const previous = cloud.faces.custom(id, pid);
      cloud.faces.setCustom(id, {
        pid,
        name: optionalText(request.body, 'name'),
        describe: optionalText(request.body, 'describe'),
        tag: optionalText(request.body, 'tag'),
        customIndex: wholeNumber(request.body, 'customIndex', 999),
        image: cloud.files.add(type, picture),
        addedAt: cloud.now(),
      });
      if (previous) cloud.files.remove(previous.image);
    });
    return success();
  });

  app.delete('/vm/v4/watch/user/dial/custom/:id', async (request) => {
    const { id } = cloud.gate.account(request, standard);
    const image = cloud.faces.removeCustom(id, wholeNumber(request.params, 'id'));
    if (!image) throw wrongParameter('id');
    cloud.files.remove(image);
    return success();
  });
}
