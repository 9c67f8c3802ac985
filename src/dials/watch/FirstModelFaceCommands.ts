/*
 * Converts between the slots of the first watch model and the lists of IDs in `FacesOnWatch`.
 * Reading, events and installations all end in `createFacesOnWatch`, which keeps their results
 * consistent. Nothing is cached here: the caller holds the current faces and passes them in where
 * they are needed.
 */
import type { TransferJob } from '../../device/transfer/TransferJob';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { NativeFailure } from '../../platform/native/nativeResults';
import { phone } from '../../platform/phone';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { CUSTOM_DIAL_ID } from '../faces/DialItem';
import { setFaceFile } from './setFaceFile';
import { startFaceTransfer } from './startFaceTransfer';
import {
  ActivateFaceFailure,
  type FaceInstallation,
  type FacesOnWatch,
  type WatchFaceCommands,
} from './WatchFaceCommands';

const BUILT_IN_IDS = ['1', '2', '3', '4'];
const CUSTOM_FACE_SLOT = 5;
const STORE_FACE_SLOT = 6;
const ON_CALL_CODE = '1';

/**
 * Sends the commands for watch faces to the first watch model, which has four built-in watch faces, a slot for a custom
 * one, and a slot for one from the store.
 */
export class FirstModelFaceCommands implements WatchFaceCommands {
  constructor(
    private readonly mac: string,
    private readonly pid: string,
  ) {}

  async readFaces(): Promise<FacesOnWatch> {
    // The response is JSON text with the slot first: `[1, "0"]` means that built-in face 1 is
    // active and there is no store face.
    const [activeSlot, storeFaceId] = JSON.parse(await Iot.devicesManager.getDialChangeData(this.mac));
    return createFacesOnWatch(activeSlot, storeFaceId);
  }

  getFacesAfterEvent({ battery, status, currentDialId, dialId }: ChangeDiaEvent): FacesOnWatch {
    return phone.os === 'ios'
      ? createFacesOnWatch(currentDialId, dialId)
      : createFacesOnWatch(battery, status);
  }

  async activate(id: string): Promise<void> {
    // Built-in faces have the same ID as their slot, so "2" is sent unchanged. A store face is
    // addressed by its slot, not by its ID.
    const slot = BUILT_IN_IDS.includes(id) ? id : String(STORE_FACE_SLOT);
    try {
      await withTimeout(DEFAULT_TIMEOUT_MS, Iot.devicesManager.setDialChangeData(this.mac, slot));
    } catch (error) {
      // The code is compared as text, so it may arrive as a number or a string. Other failures,
      // including a timeout, get the general message.
      const isOnCall = String((error as NativeFailure).code) === ON_CALL_CODE;
      throw new ActivateFaceFailure(isOnCall ? 'watch_on_call' : 'device_gallery_error');
    }
  }

  createInstallJob({ id, path, prepare }: FaceInstallation): TransferJob {
    const { mac, pid } = this;
    return {
      mac,
      prepare,
      negotiate: () => Iot.devicesManager.paramsNegotiate(pid, mac),
      // The file has to be set before the transfer starts, so each response is awaited in turn.
      start: async (awaitResponse) => {
        await awaitResponse(setFaceFile(mac, path));
        await awaitResponse(startFaceTransfer(pid, mac, path, id, []));
      },
      progressEvent: 'DialEvent',
    };
  }

  getFacesAfterInstall(id: string, { ids }: FacesOnWatch): FacesOnWatch {
    // A custom face doesn't push out the store face, so the ID of the store face is looked up and
    // kept. A new store face replaces the old one.
    const storeFaceId = ids.find((installedId) => !BUILT_IN_IDS.includes(installedId));
    return id === CUSTOM_DIAL_ID
      ? createFacesOnWatch(CUSTOM_FACE_SLOT, storeFaceId)
      : createFacesOnWatch(STORE_FACE_SLOT, id);
  }
}

function createFacesOnWatch(activeSlot: unknown, storeFaceId: unknown): FacesOnWatch {
  const storeFaceIds = Number(storeFaceId) > 0 ? [String(Number(storeFaceId))] : [];
  const idsBySlot: Record<number, string | undefined> = {
    [CUSTOM_FACE_SLOT]: CUSTOM_DIAL_ID,
    [STORE_FACE_SLOT]: storeFaceIds[0],
  };
  // Slots count from 1 and the array from 0, so slot 4 reads index 3. Slots 5 and 6 fall through
  // to the record, and the custom face can be active without being in `ids`. The infinite capacity
  // means that this list never counts as full.
  const activeId = BUILT_IN_IDS[Number(activeSlot) - 1] ?? idsBySlot[Number(activeSlot)] ?? '';
  return { ids: [...BUILT_IN_IDS, ...storeFaceIds], activeId, capacity: Number.POSITIVE_INFINITY };
}
