import { DeviceEvents } from '../../../src/device/enumerations';
import type {
  CustomFaceImage,
  DialIdInfo,
  WatchFileOperations,
} from '../../../src/platform/native/watchFiles';
import {
  activatePlace,
  addFace,
  type FacesState,
  orderFaces,
  PICTURE_FACE,
  type PictureFace,
  placeFace,
  removeFace,
} from '../../watch/faces';
import { isFirstModel } from '../../watch/models';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { changeFaces } from '../faceChange';
import { CommandFailure, Refusal, unknownToModel } from '../failures';
import type { Services } from '../services';
import { TransferEnd } from '../Transfers';

const Command = { query: '0', order: '1', delete: '2', download: '3', replace: '4' } as const;
const ACCEPTED = 1;
const DECLINED = 0;

interface FaceArgument {
  oldDialId: string;
  newDialId: string;
  filePath: string;
}

type FaceOperations = Pick<
  WatchFileOperations,
  | 'paramsNegotiate'
  | 'setDialFilePath'
  | 'isFileExists'
  | 'commandDialsOrder'
  | 'galleryStart'
  | 'setDialChangeData'
  | 'getDialChangeData'
>;

export function watchFaces({ simulation, transfers }: Services): FaceOperations {
  const { links, around } = simulation;

  /** One model lists its faces, the other has places for them: neither knows the other's orders. */
  function watchWith(faces: keyof FacesState, mac: string): SimulatedWatch {
    const watch = links.watch(mac);
    if (isFirstModel(watch.model.pid) === (faces === 'places')) return watch;
    throw unknownToModel();
  }

  const show = (watch: SimulatedWatch, faces: Partial<FacesState>) => changeFaces(simulation, watch, faces);

  /** The face is on the watch only when its file has arrived whole. */
  async function send(
    watch: SimulatedWatch,
    face: string,
    length: number,
    old?: string,
    picture = watch.state.value.faces.picture,
  ): Promise<void> {
    const status = await transfers.run({
      what: 'face',
      watch,
      length,
      tell: (progress) =>
        around.emit(DeviceEvents.dial_event, { type: 'dialing', progress, totalLen: length }),
    });
    if (status === TransferEnd.cancelled) return;
    around.emit(DeviceEvents.dial_event, { type: 'dialed', status });
    if (status === TransferEnd.failed) return;
    const { places, row } = watch.state.value.faces;
    const change = isFirstModel(watch.model.pid)
      ? { places: placeFace(places, face) }
      : { row: addFace(row, face, old) };
    show(watch, { ...change, picture });
  }

  /** Starts a transfer whose end comes as an event; a broken link has an event of its own. */
  async function start(
    watch: SimulatedWatch,
    face: string,
    path: string,
    old?: string,
    picture?: PictureFace,
  ): Promise<void> {
    const length = path ? await around.files.size(path) : PICTURE_LENGTH;
    if (length === 0) throw new Refusal(CommandFailure.wrongLength, 'The file is empty');
    transfers.claimAgreement(watch);
    send(watch, face, length, old, picture).catch(() => undefined);
  }

  /** The picture as small as the watch needs it. */
  async function readPicture(wish: CustomFaceImage): Promise<PictureFace> {
    const address = typeof wish.url === 'string' ? wish.url : String((wish.url as { uri?: string }).uri);
    const image = await around.shrinkPicture(address).catch(() => {
      throw new Refusal(CommandFailure.wrongLength, 'The picture cannot be read');
    });
    return {
      image,
      x: Number(wish.positionX),
      y: Number(wish.positionY),
      colour: /^#[0-9a-f]{6}$/i.test(wish.dialColor) ? wish.dialColor : '#ffffff',
      style: Number(wish.styleId),
    };
  }

  return {
    paramsNegotiate: async (_pid, mac) => transfers.negotiate(links.watch(mac)),
    isFileExists: (path) => around.files.exists(path),

    setDialFilePath: async (mac, path) => {
      links.watch(mac);
      if (!(await around.files.exists(path)))
        throw new Refusal(CommandFailure.other, 'There is no such file');
      return true;
    },

    commandDialsOrder: async (mac, code, argument) => {
      const watch = watchWith('row', mac);
      const { row } = watch.state.value.faces;
      switch (code) {
        case Command.query:
          return {
            totalDial: row.ids.length,
            selectDial: row.active,
            supportMaxDialsNum: row.capacity,
            ids: [...row.ids],
          };
        case Command.order: {
          const { ids, selectDial } = JSON.parse(argument) as DialIdInfo;
          const ordered = orderFaces(row, ids.map(String), selectDial);
          if (ordered) show(watch, { row: ordered });
          return ordered ? ACCEPTED : DECLINED;
        }
        case Command.delete: {
          const { oldDialId } = JSON.parse(argument) as FaceArgument;
          const left = removeFace(row, String(oldDialId));
          if (left) show(watch, { row: left });
          return left ? ACCEPTED : DECLINED;
        }
        case Command.download:
        case Command.replace: {
          const { oldDialId, newDialId, filePath } = JSON.parse(argument) as FaceArgument;
          const old = code === Command.replace ? String(oldDialId) : undefined;
          await start(watch, String(newDialId), filePath, old);
          return ACCEPTED;
        }
        default:
          throw new Refusal(CommandFailure.other, `The watch has no command "${code}"`);
      }
    },

    galleryStart: async (_pid, mac, filePath, faceId, pictures) => {
      const watch = links.watch(mac);
      if (filePath) return start(watch, faceId, filePath);
      const [wish] = pictures;
      if (!wish?.url) throw new Refusal(CommandFailure.wrongLength, 'There is no picture');
      const picture = await readPicture(wish);
      await start(watch, PICTURE_FACE, '', undefined, picture);
    },

    setDialChangeData: async (mac, place) => {
      const watch = watchWith('places', mac);
      if (watch.state.value.isOnCall) throw new Refusal(CommandFailure.onCall, 'The watch is on a call');
      const places = activatePlace(watch.state.value.faces.places, Number(place));
      if (!places) throw new Refusal(CommandFailure.other, 'There is no face in that place');
      show(watch, { places });
    },

    getDialChangeData: async (mac) => {
      const { active, marketFace } = watchWith('places', mac).state.value.faces.places;
      return JSON.stringify([active, String(marketFace)]);
    },
  };
}

/** A picture is brought to the size of the display first. */
const PICTURE_LENGTH = 96 * 1024;
