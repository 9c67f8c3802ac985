/*
 * Lets the app list, order, delete, install and select watch faces. A new face passes from
 * commandDialsOrder or galleryStart to startFaceTransfer, which checks the size, and on to
 * sendFace, which sends the bytes and then changes the face state. paramsNegotiate belongs before
 * a transfer, because startFaceTransfer consumes the agreement. Progress and result arrive as
 * dial_event events and not through the returned promise. The two models keep their faces in
 * different fields, places and row.
 */
import { DeviceEvents } from '../../../src/device/enumerations';
import type {
  CustomFaceImage,
  DialIdInfo,
  WatchFileOperations,
} from '../../../src/platform/native/watchFiles';
import {
  activateSlot,
  addFaceToList,
  CUSTOM_FACE_ID,
  type CustomFaceDesign,
  type FacesState,
  installFaceInSlot,
  removeFaceFromList,
  reorderFaces,
} from '../../watch/faces';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { isFirstModel } from '../../watch/watchInfo';
import { TransferEnd } from '../FileTransfers';
import { CommandFailureCode, createUnsupportedCommandFailure, OperationFailure } from '../failures';
import type { Services } from '../services';
import { updateWatchFaces } from '../updateWatchFaces';

const FaceCommand = { query: '0', order: '1', delete: '2', download: '3', replace: '4' } as const;
const ACCEPTED = 1;
const DECLINED = 0;

interface FaceCommandArgs {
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

export function createWatchFaceOperations({ simulation, transfers }: Services): FaceOperations {
  const { connections, environment } = simulation;

  /**
   * Returns the watch if its model supports the command. The first model has slots for its faces, the second one a
   * list.
   */
  function getSupportedWatch(facesKey: keyof FacesState, mac: string): SimulatedWatch {
    const watch = connections.getConnectedWatch(mac);
    // Both sides are booleans, and the watch is returned when they agree. A first model asked for
    // 'row' gives true === false and fails, and so does a second model asked for 'places'.
    if (isFirstModel(watch.info.pid) === (facesKey === 'places')) return watch;
    throw createUnsupportedCommandFailure();
  }

  const updateFaces = (watch: SimulatedWatch, faces: Partial<FacesState>) =>
    updateWatchFaces(simulation, watch, faces);

  /** Sends a watch face. It's installed only after the whole file has arrived. */
  async function sendFace(
    watch: SimulatedWatch,
    faceId: string,
    byteCount: number,
    replacedFaceId?: string,
    customFace = watch.state.value.faces.picture,
  ): Promise<void> {
    const status = await transfers.sendFile({
      fileType: 'face',
      watch,
      byteCount,
      onProgress: (progress) =>
        environment.emit(DeviceEvents.dial_event, { type: 'dialing', progress, totalLen: byteCount }),
    });
    // A cancelled transfer ends without an event. A failed one still sends the dialed event with
    // its status, but leaves the installed faces alone.
    if (status === TransferEnd.cancelled) return;
    environment.emit(DeviceEvents.dial_event, { type: 'dialed', status });
    if (status === TransferEnd.failed) return;
    // The faces are read only now, because they may have changed while the file was being sent.
    // Values taken before the transfer would undo such changes.
    const { places, row } = watch.state.value.faces;
    // Only the list uses replacedFaceId. On the first model, installFaceInSlot decides from the
    // slots and the new id alone.
    const changes = isFirstModel(watch.info.pid)
      ? { places: installFaceInSlot(places, faceId) }
      : { row: addFaceToList(row, faceId, replacedFaceId) };
    // Without a design of its own, customFace is the picture the watch had when sendFace was
    // called, so installing a face from a file writes that picture back.
    updateFaces(watch, { ...changes, picture: customFace });
  }

  /**
   * Starts a transfer without waiting for its end, which is reported as an event. A lost connection has its own event.
   */
  async function startFaceTransfer(
    watch: SimulatedWatch,
    faceId: string,
    path: string,
    replacedFaceId?: string,
    customFace?: CustomFaceDesign,
  ): Promise<void> {
    // Without a path there is no file to measure, so the fixed size of 96 * 1024 = 98304 bytes is
    // used. The constant is declared at the end of the module, which works because it is read only
    // when an operation runs.
    const byteCount = path ? await environment.files.getSize(path) : CUSTOM_FACE_BYTES;
    if (byteCount === 0) throw new OperationFailure(CommandFailureCode.wrongLength, 'The file is empty');
    // This comes after the size check, so an empty file is refused before the agreement is
    // consumed.
    transfers.consumeTransferAgreement(watch);
    // The transfer is not awaited, so the caller gets its answer while the bytes are still on
    // their way. The catch keeps a rejection from going unhandled.
    sendFace(watch, faceId, byteCount, replacedFaceId, customFace).catch(() => undefined);
  }

  /** Creates a custom face with a small copy of the image. */
  async function createCustomFace(options: CustomFaceImage): Promise<CustomFaceDesign> {
    const imageUri =
      typeof options.url === 'string' ? options.url : String((options.url as { uri?: string }).uri);
    // Whatever made the shrinking fail, the caller gets the same wrongLength code as for a missing
    // image.
    const image = await environment.shrinkImage(imageUri).catch(() => {
      throw new OperationFailure(CommandFailureCode.wrongLength, 'The image cannot be read');
    });
    // A colour needs a # and six hex digits. "#1A2b3C" is kept, while "#fff" or "red" is replaced
    // by white.
    return {
      image,
      x: Number(options.positionX),
      y: Number(options.positionY),
      colour: /^#[0-9a-f]{6}$/i.test(options.dialColor) ? options.dialColor : '#ffffff',
      style: Number(options.styleId),
    };
  }

  return {
    paramsNegotiate: async (_pid, mac) => transfers.negotiate(connections.getConnectedWatch(mac)),
    isFileExists: (path) => environment.files.exists(path),

    setDialFilePath: async (mac, path) => {
      // The result is ignored, because the call is here only to fail without a connection. The
      // path is checked but not stored, since the calls that start a transfer bring their own.
      connections.getConnectedWatch(mac);
      if (!(await environment.files.exists(path)))
        throw new OperationFailure(CommandFailureCode.other, 'The file does not exist');
      return true;
    },

    // Works only on the model with a face list. For download and replace, ACCEPTED means that the
    // transfer has started, and its outcome follows as an event.
    commandDialsOrder: async (mac, command, argumentJson) => {
      const watch = getSupportedWatch('row', mac);
      const { row } = watch.state.value.faces;
      switch (command) {
        case FaceCommand.query:
          // The ids are copied, so a caller that edits the answer does not change the state of the
          // watch.
          return {
            totalDial: row.ids.length,
            selectDial: row.active,
            supportMaxDialsNum: row.capacity,
            ids: [...row.ids],
          };
        case FaceCommand.order: {
          const { ids, selectDial } = JSON.parse(argumentJson) as DialIdInfo;
          // The ids are converted to strings before they are compared with the list. If no new
          // list comes back, the state stays as it is and the command is declined.
          const reorderedList = reorderFaces(row, ids.map(String), selectDial);
          if (reorderedList) updateFaces(watch, { row: reorderedList });
          return reorderedList ? ACCEPTED : DECLINED;
        }
        case FaceCommand.delete: {
          const { oldDialId } = JSON.parse(argumentJson) as FaceCommandArgs;
          // Without a remaining list the deletion is declined and nothing is updated.
          const remainingList = removeFaceFromList(row, String(oldDialId));
          if (remainingList) updateFaces(watch, { row: remainingList });
          return remainingList ? ACCEPTED : DECLINED;
        }
        case FaceCommand.download:
        case FaceCommand.replace: {
          const { oldDialId, newDialId, filePath } = JSON.parse(argumentJson) as FaceCommandArgs;
          // Only replace names a face that has to make room. For download, oldDialId is ignored.
          const replacedFaceId = command === FaceCommand.replace ? String(oldDialId) : undefined;
          await startFaceTransfer(watch, String(newDialId), filePath, replacedFaceId);
          return ACCEPTED;
        }
        default:
          throw new OperationFailure(CommandFailureCode.other, `The watch has no command "${command}"`);
      }
    },

    galleryStart: async (_pid, mac, filePath, faceId, images) => {
      const watch = connections.getConnectedWatch(mac);
      // With a file path the images are ignored and the face gets the given id. Otherwise the
      // first image becomes the custom face, which has the fixed id CUSTOM_FACE_ID.
      if (filePath) return startFaceTransfer(watch, faceId, filePath);
      const [imageOptions] = images;
      if (!imageOptions?.url)
        throw new OperationFailure(CommandFailureCode.wrongLength, 'The image is missing');
      const customFace = await createCustomFace(imageOptions);
      await startFaceTransfer(watch, CUSTOM_FACE_ID, '', undefined, customFace);
    },

    setDialChangeData: async (mac, slot) => {
      const watch = getSupportedWatch('places', mac);
      // The call is checked before the slot, so during a call the onCall code is reported even if
      // the slot is empty.
      if (watch.state.value.isOnCall)
        throw new OperationFailure(CommandFailureCode.onCall, 'The watch is on a call');
      const places = activateSlot(watch.state.value.faces.places, Number(slot));
      if (!places) throw new OperationFailure(CommandFailureCode.other, 'The slot has no watch face');
      updateFaces(watch, { places });
    },

    getDialChangeData: async (mac) => {
      const { active, marketFace } = getSupportedWatch('places', mac).state.value.faces.places;
      // The id is returned as a string beside the active slot. Slot 1 with face 205 gives the text
      // [1,"205"].
      return JSON.stringify([active, String(marketFace)]);
    },
  };
}

/** All custom faces have the same file size, because their image is scaled to the display first. */
const CUSTOM_FACE_BYTES = 96 * 1024;
