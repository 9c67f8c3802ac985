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
  /** Where the track can be fetched. */
  path: string;
  /** 1 for the track of a phone, anything else for one of the watch. */
  dataFrom: number | string;
  urlPrefix?: string;
}

const DOWNLOAD_TIMEOUT_MS = 60_000;
let downloadCount = 0;

const log = (message: string) => ConsoleLog._onConsoleLog('SportTrajectoryPresence', message);

/** Writes the tracks of phone workouts and fetches those that the cloud keeps. */
export class SportTrajectoryPresence {
  async _onWriteTrajectoryDataList(
    points: readonly GpsPosition[],
    start: number,
    end: number,
    onWritten?: (path: string) => void,
  ): Promise<void> {
    const path = `${FileStore.documents}/${start}_${end}.txt`;
    log(`write app sport trajectoryList, writeHexData: ${points.length} points`);
    try {
      await FileStore.write(path, encodePhoneTrack(points));
    } catch (error) {
      log(`the track was not written: ${error}`);
      return;
    }
    onWritten?.(path);
  }

  /** Gives false when another try may bring the track. */
  async _getTrajectoryDataList(
    { strings }: Language,
    { path, dataFrom }: TrackSource,
    onPoints: (points: TrackPoint[]) => void,
  ): Promise<boolean> {
    let points: TrackPoint[] | undefined;
    try {
      const track = await downloadTrack(path);
      points = Number(dataFrom) === 1 ? parsePhoneTrack(track) : parseWatchTrack(track);
    } catch (error) {
      log(`the track has not come: ${error}`);
      if (!(error instanceof RefusedDownload)) return false;
    }
    if (points) onPoints(points);
    else showToast(strings('no_track_data'));
    return true;
  }

  _onChangeLongitudeAndLatitudeToHex = encodePhoneCoordinate;
  _onChangeLongitudeAndLatitudeToNum = parsePhoneCoordinate;
  _onDealNegativePoint = parseWatchCoordinate;
  _onChangeHexadecimalData = toHex;
  _onChangeLittleEndData = reverseBytes;
  _onChangeBigEndData = reverseBytes;

  hexToFloat(text: string): number {
    return Number.parseInt(text, 16) / 1e7;
  }
}

/** By a file of its own, since several may be under way, and which leaves no way of others on the phone. */
async function downloadTrack(url: string): Promise<string> {
  downloadCount += 1;
  const tempPath = `${FileStore.cache}/track_${downloadCount}.txt`;
  await FileStore.download(url, tempPath, { timeoutMs: DOWNLOAD_TIMEOUT_MS });
  try {
    return await FileStore.readText(tempPath);
  } finally {
    await FileStore.remove(tempPath);
  }
}
