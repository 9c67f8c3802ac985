import type { NegotiationResult } from './nativeResults';

export interface DialIdInfo {
  totalDial: number;
  /** Index of the active watch face in `ids`. */
  selectDial: number;
  supportMaxDialsNum: number;
  ids: string[];
}

/** The image of a custom watch face. */
export interface CustomFaceImage {
  /** The image's URI on iOS, and an object with the URI on Android. */
  url: unknown;
  positionX: string;
  positionY: string;
  isNet: boolean;
  dialColor: string;
  styleId: string;
}

/** Watch faces, firmware, GPS assistance data and log files. */
export interface WatchFileOperations {
  paramsNegotiate(pid: string, mac: string): Promise<NegotiationResult>;
  setDialFilePath(mac: string, path: string): Promise<unknown>;
  isFileExists(path: string): Promise<boolean>;
  /**
   * Sends a `DailTypeEnum` command. A query resolves to `DialIdInfo`. The other commands resolve to 1 if the watch has
   * accepted them.
   */
  commandDialsOrder(mac: string, code: string, argument: string): Promise<DialIdInfo | number>;
  galleryStart(
    pid: string,
    mac: string,
    filePath: string,
    faceId: string,
    images: CustomFaceImage[],
  ): Promise<unknown>;
  setDialChangeData(mac: string, slot: string): Promise<unknown>;
  /** Resolves to the slot of the active watch face and the ID of the one from the store, as JSON. */
  getDialChangeData(mac: string): Promise<string>;
  setOtaFilePath(mac: string, path: string, length: string): Promise<unknown>;
  consultSppParams(pid: string, mac: string): Promise<NegotiationResult>;
  startSppUpdate(pid: string, mac: string, version: string): Promise<unknown>;
  cancelSppUpdate(pid: string, mac: string): Promise<unknown>;
  checkEpoDataComplete(mac: string, path: string): Promise<unknown>;
  startEpoFileSend(mac: string, path: string): Promise<unknown>;
  requestLogUpload(mac: string): Promise<unknown>;
  /** Returns the folder of the watch's log files. Only needed if the module doesn't use the default folder. */
  getWatchLogFolder?(): Promise<string>;
}
