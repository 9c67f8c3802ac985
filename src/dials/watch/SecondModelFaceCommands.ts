import type { TransferJob } from '../../device/transfer/TransferJob';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { Iot } from '../../platform/native/Iot';
import type { DialIdInfo } from '../../platform/native/watchFiles';
import { withTimeout } from '../../platform/withTimeout';
import { isSameFace } from '../faces/DialItem';
import { DailTypeEnum } from './DailTypeEnum';
import { setFaceFile } from './setFaceFile';
import {
  ActivateFaceFailure,
  type FaceInstallation,
  type FacesOnWatch,
  type WatchFaceCommands,
} from './WatchFaceCommands';

const ACCEPTED_CODE = 1;
/** Sent instead of an ID if there is no watch face. */
const NO_FACE_ID = '0';
const RESPONSE_TIMEOUT_MS = 30_000;

/**
 * Sends the commands for watch faces to the second watch model, which has a list of watch faces that the user can sort.
 */
export class SecondModelFaceCommands implements WatchFaceCommands {
  constructor(
    private readonly mac: string,
    private readonly pid: string,
  ) {}

  async readFaces(): Promise<FacesOnWatch> {
    const response = (await this.sendCommand(DailTypeEnum.COMMAND_DIAL_QUERY)) as DialIdInfo;
    const ids = [...new Set(response.ids.map(String))];
    return { ids, activeId: ids[response.selectDial] ?? '', capacity: response.supportMaxDialsNum };
  }

  /** Reads the new list of watch faces from the event. Each ID in `value` is followed by a comma. */
  getFacesAfterEvent({ result, value = '' }: ChangeDiaEvent, { capacity }: FacesOnWatch): FacesOnWatch {
    const ids = value.split(',').slice(0, -1);
    return { ids, activeId: ids[Number(result)] ?? '', capacity };
  }

  async activate(id: string, { ids, capacity }: FacesOnWatch): Promise<void> {
    const isAccepted = await this.sendOrder({ ids, activeId: id, capacity });
    if (!isAccepted) throw new ActivateFaceFailure('dia_failed');
  }

  /**
   * Sends the order of the watch faces. Returns false if the watch rejects it, and fails if the watch doesn't respond.
   */
  async sendOrder({ ids, activeId, capacity }: FacesOnWatch): Promise<boolean> {
    const params: DialIdInfo = {
      totalDial: ids.length,
      selectDial: Math.max(
        0,
        ids.findIndex((id) => isSameFace(id, activeId)),
      ),
      supportMaxDialsNum: capacity,
      ids,
    };
    return wasAccepted(this.sendCommand(DailTypeEnum.COMMAND_DIAL_ORDER, params));
  }

  /**
   * Deletes a watch face. The result of the negotiation doesn't matter, because the watch decides when it receives the
   * command.
   */
  delete(id: string): Promise<boolean> {
    const params = { oldDialId: id, newDialId: NO_FACE_ID };
    const negotiationPromise = Iot.devicesManager.paramsNegotiate('', this.mac);
    return wasAccepted(
      negotiationPromise.then(() => this.sendCommand(DailTypeEnum.COMMAND_DIAL_DELETE, params)),
    );
  }

  createInstallJob({ id, path, replacedId, prepare }: FaceInstallation): TransferJob {
    const { mac, pid } = this;
    const commandCode = replacedId ? DailTypeEnum.COMMAND_DIAL_REPLACE : DailTypeEnum.COMMAND_DIAL_DOWNLOAD;
    const params = { oldDialId: replacedId ?? NO_FACE_ID, newDialId: id, filePath: path, pid };
    return {
      mac,
      prepare,
      negotiate: () => Iot.devicesManager.paramsNegotiate(prepare ? '' : pid, mac),
      start: async (awaitResponse) => {
        await awaitResponse(setFaceFile(mac, path));
        await awaitResponse(this.sendCommand(commandCode, params));
      },
      progressEvent: 'DialEvent',
    };
  }

  getFacesAfterInstall(id: string, { ids, capacity }: FacesOnWatch, replacedId = ''): FacesOnWatch {
    const isInstalled = (faceId: string) => ids.some((installedId) => isSameFace(installedId, faceId));
    if (isInstalled(id)) return { ids, activeId: id, capacity };
    const newIds = isInstalled(replacedId)
      ? ids.map((installedId) => (isSameFace(installedId, replacedId) ? id : installedId))
      : [...ids, id];
    return { ids: newIds, activeId: id, capacity };
  }

  private sendCommand(commandCode: DailTypeEnum, params?: object) {
    const paramsJson = params ? JSON.stringify(params) : '';
    return Iot.devicesManager.commandDialsOrder(this.mac, String(commandCode), paramsJson);
  }
}

async function wasAccepted(responsePromise: Promise<unknown>): Promise<boolean> {
  return Number(await withTimeout(RESPONSE_TIMEOUT_MS, responsePromise)) === ACCEPTED_CODE;
}
