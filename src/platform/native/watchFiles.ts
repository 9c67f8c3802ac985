import type { NegotiationResult } from './nativeResults';

export interface DialIdInfo {
  totalDial: number;
  /** The index of the active face in `ids`. */
  selectDial: number;
  supportMaxDialsNum: number;
  ids: string[];
}

/** A picture made into a face. */
export interface CustomFaceImage {
  /** iOS: the picture's address; Android: the picker's record. */
  url: unknown;
  positionX: string;
  positionY: string;
  isNet: boolean;
  dialColor: string;
  styleId: string;
}

/** Faces, firmware, GPS assistance and log files. */
export interface WatchFileOperations {
  paramsNegotiate(pid: string, mac: string): Promise<NegotiationResult>;
  setDialFilePath(mac: string, path: string): Promise<unknown>;
  isFileExists(path: string): Promise<boolean>;
  /** A query resolves `DialIdInfo`, the other commands 1 when the watch accepted them. */
  commandDialsOrder(mac: string, code: string, argument: string): Promise<DialIdInfo | number>;
  galleryStart(
    pid: string,
    mac: string,
    filePath: string,
    faceId: string,
    images: CustomFaceImage[],
  ): Promise<unknown>;
  setDialChangeData(mac: string, faceId: string): Promise<unknown>;
  /** JSON text of the active face's index and its id. */
  getDialChangeData(mac: string): Promise<string>;
  setOtaFilePath(mac: string, path: string, length: string): Promise<unknown>;
  consultSppParams(pid: string, mac: string): Promise<NegotiationResult>;
  startSppUpdate(pid: string, mac: string, version: string): Promise<unknown>;
  cancelSppUpdate(pid: string, mac: string): Promise<unknown>;
  checkEpoDataComplete(mac: string, path: string): Promise<unknown>;
  startEpoFileSend(mac: string, path: string): Promise<unknown>;
  requestLogUpload(mac: string): Promise<unknown>;
  /** Where those logs are put, for a module that has a folder of its own. */
  getWatchLogFolder?(): Promise<string>;
}
