import { announce } from '../platform/announce';
import { ConsoleLog } from '../platform/ConsoleLog';
import { FileStore, RefusedDownload } from '../platform/FileStore';
import type { GpsPosition } from './GpsCorrector';
import { hexadecimal, reversedBytes } from './hexadecimal';
import {
  phoneCoordinate,
  phoneCoordinateDegrees,
  phoneTrack,
  readPhoneTrack,
  readWatchTrack,
  type TrackPoint,
  watchCoordinateDegrees,
} from './trackFormats';

export type { TrackPoint } from './trackFormats';

type Language = { strings(key: string): string };
type OnPoints = (points: TrackPoint[]) => void;

export interface TrackSource {
  /** Where the track can be fetched. */
  path: string;
  /** 1 for the track of a phone, anything else for one of the watch. */
  dataFrom: number | string;
  urlPrefix?: string;
}

/** The next download waits for this one, and must not wait for good. */
const DOWNLOAD_MS = 60_000;
const DOWNLOADED_TRACK = `${FileStore.documents}/movementTrack_download.txt`;

/** All downloads go through one file: each waits until the one before it has been read. */
let lastDownload: Promise<void> = Promise.resolve();

const log = (message: string) => ConsoleLog._onConsoleLog('SportTrajectoryPresence', message);

/** Writes the tracks of phone workouts and fetches those that the cloud keeps. */
export class SportTrajectoryPresence {
  private onPoints: OnPoints = () => {};

  async _onWriteTrajectoryDataList(
    points: readonly GpsPosition[],
    start: number,
    end: number,
    onWritten?: (path: string) => void,
  ): Promise<void> {
    const path = `${FileStore.documents}/${start}_${end}.txt`;
    log(`write app sport trajectoryList, writeHexData: ${points.length} points`);
    try {
      await FileStore.write(path, phoneTrack(points));
    } catch (error) {
      log(`the track was not written: ${error}`);
      return;
    }
    onWritten?.(path);
  }

  _getTrajectoryDataList(language: Language, source: TrackSource, onPoints: OnPoints): Promise<void> {
    lastDownload = lastDownload.then(async () => {
      this.onPoints = onPoints;
      try {
        await FileStore.download(source.path, DOWNLOADED_TRACK, { timeoutMs: DOWNLOAD_MS });
      } catch (error) {
        log(`the track was not downloaded: ${error}`);
        if (error instanceof RefusedDownload) announce(language.strings('no_track_data'));
        return;
      }
      await this._onReadTrajectoryFile(language, source.dataFrom);
      // Whoever uses the phone next finds no ways of others on it.
      await FileStore.remove(DOWNLOADED_TRACK).catch(() => {});
    });
    return lastDownload;
  }

  async _onReadTrajectoryFile(language: Language, dataFrom: number | string): Promise<void> {
    try {
      const track = await FileStore.readText(DOWNLOADED_TRACK);
      if (Number(dataFrom) === 1) this._onChangeLongitudeAndLatitudeArrayList(track, language);
      else this._onAnalysisWatchGPSPointFile(track, language);
    } catch (error) {
      log(`the track was not read: ${error}`);
    }
  }

  _onChangeLongitudeAndLatitudeArrayList(track: string, language: Language): void {
    this.deliver(readPhoneTrack(track), language);
  }

  _onAnalysisWatchGPSPointFile(track: string, language: Language): void {
    this.deliver(readWatchTrack(track), language);
  }

  private deliver(points: TrackPoint[] | undefined, language: Language): void {
    if (points) this.onPoints(points);
    else announce(language.strings('no_track_data'));
  }

  _onChangeLongitudeAndLatitudeToHex = phoneCoordinate;
  _onChangeLongitudeAndLatitudeToNum = phoneCoordinateDegrees;
  _onDealNegativePoint = watchCoordinateDegrees;
  _onChangeHexadecimalData = hexadecimal;
  _onChangeLittleEndData = reversedBytes;
  _onChangeBigEndData = reversedBytes;

  hexToFloat(text: string): number {
    return Number.parseInt(text, 16) / 1e7;
  }
}
