import { ConsoleLog } from '../platform/ConsoleLog';
import { FileStore, RefusedDownload } from '../platform/FileStore';
import { showToast } from '../platform/showToast';
import type { GpsPosition } from './GpsCorrector';
import { reverseBytes, toHex } from './hexadecimal';
import {
  encodePhoneCoordinate,
  encodePhoneTrack,
  parsePhoneCoordinate,
  parsePhoneTrack,
  parseWatchCoordinate,
  parseWatchTrack,
  type TrackPoint,
} from './trackFormats';

export type { TrackPoint } from './trackFormats';

type Language = { strings(key: string): string };

export interface TrackSource {
  /** URL of the track file. */
  path: string;
  /** 1 if the phone recorded the track, anything else if the watch did. */
  dataFrom: number | string;
  urlPrefix?: string;
}

const DOWNLOAD_TIMEOUT_MS = 60_000;
let downloadCount = 0;

const log = (message: string) => ConsoleLog._onConsoleLog('SportTrajectoryPresence', message);

/** Saves the tracks of workouts recorded with the phone, and downloads tracks from the cloud. */
export class SportTrajectoryPresence {
  /** Saves a track in a file. `onWritten` isn't called if that fails. */
  async _onWriteTrajectoryDataList(
    points: readonly GpsPosition[],
    startTime: number,
    endTime: number,
    onWritten?: (path: string) => void,
  ): Promise<void> {
    const path = `${FileStore.documentsFolder}/${startTime}_${endTime}.txt`;
    log(`write app sport trajectoryList, writeHexData: ${points.length} points`);
    try {
      await FileStore.write(path, encodePhoneTrack(points));
    } catch (error) {
      log(`the track could not be saved: ${error}`);
      return;
    }
    onWritten?.(path);
  }

  /** Downloads a track. Returns false if the download has failed and can be tried again. */
  async _getTrajectoryDataList(
    { strings }: Language,
    { path, dataFrom }: TrackSource,
    onPointsLoaded: (points: TrackPoint[]) => void,
  ): Promise<boolean> {
    let points: TrackPoint[] | undefined;
    try {
      const track = await downloadTrack(path);
      points = Number(dataFrom) === 1 ? parsePhoneTrack(track) : parseWatchTrack(track);
    } catch (error) {
      log(`the track could not be downloaded: ${error}`);
      if (!(error instanceof RefusedDownload)) return false;
    }
    if (points) onPointsLoaded(points);
    else showToast(strings('no_track_data'));
    return true;
  }

  /** These members are other names for functions of `trackFormats.ts` and `hexadecimal.ts`. */
  _onChangeLongitudeAndLatitudeToHex = encodePhoneCoordinate;
  _onChangeLongitudeAndLatitudeToNum = parsePhoneCoordinate;
  _onDealNegativePoint = parseWatchCoordinate;
  _onChangeHexadecimalData = toHex;
  _onChangeLittleEndData = reverseBytes;
  _onChangeBigEndData = reverseBytes;

  /**
   * Converts a coordinate of the watch to degrees. Unlike `_onDealNegativePoint`, this doesn't work for negative
   * values.
   */
  hexToFloat(text: string): number {
    return Number.parseInt(text, 16) / 1e7;
  }
}

/**
 * Downloads a track as text. Each download has its own temporary file, because several can run at the same time. The
 * file is deleted afterwards, because it shows where the user was.
 */
async function downloadTrack(url: string): Promise<string> {
  downloadCount += 1;
  const tempPath = `${FileStore.cacheFolder}/track_${downloadCount}.txt`;
  await FileStore.download(url, tempPath, { timeoutMs: DOWNLOAD_TIMEOUT_MS });
  try {
    return await FileStore.readText(tempPath);
  } finally {
    await FileStore.remove(tempPath);
  }
}
