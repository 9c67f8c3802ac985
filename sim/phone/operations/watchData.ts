/*
 * Serves the data calls of a connected watch, from battery and scores to weather, tracks and the
 * find signal. Some answers are returned directly, while the battery state and the end of ringing
 * are sent as DeviceBaseEvent events. The ringing state is the isRinging field of the watch, which
 * findDevice sets and which stopFindDevice or the timer of findDevice clears.
 */
import type { WatchDataOperations } from '../../../src/platform/native/watchData';
import { getTotalScore } from '../../watch/encodeRecords';
import { CommandFailureCode, OperationFailure, validateJson } from '../failures';
import type { Services } from '../services';

const RINGING_DURATION_MS = 30_000;

export function createWatchDataOperations({
  simulation,
  pendingRecords,
  recordSync,
  appLog,
}: Services): WatchDataOperations {
  const { connections, environment } = simulation;
  const { files, clock, emit } = environment;

  const stopRinging = (mac: string) => connections.getConnectedWatch(mac).state.update({ isRinging: false });
  const saveWeather = async (mac: string, weather: string) =>
    connections.getConnectedWatch(mac).state.update({ weather: validateJson(weather) });
  /** iOS passes the file name of a track, Android the path. */
  const getTrackPath = (fileNameOrPath: string) =>
    fileNameOrPath.includes('/') ? fileNameOrPath : pendingRecords.getDocumentPath(fileNameOrPath);

  return {
    getFirmwareVersion: async (mac) => connections.getConnectedWatch(mac).state.value.firmware,
    getSnNumber: async (mac) => connections.getConnectedWatch(mac).info.serialNumber,

    getBattery: async (mac) => {
      const watch = connections.getConnectedWatch(mac);
      // Brings the records up to the present before the battery event is built. The battery state
      // travels in the event, so the promise carries no value.
      watch.createRecordsUntilNow();
      emit('DeviceBaseEvent', watch.getBatteryEvent());
    },

    sendCurrentTime: async (mac) => connections.getConnectedWatch(mac).setClock(),

    queryDataNotUpload: async (mac) => recordSync.startSync(connections.getConnectedWatch(mac)),

    getCurrentVitalityScore: async (mac) => {
      const score = connections.getConnectedWatch(mac).getVitalityScore();
      // The timestamp is divided by 1000 and rounded down, so a clock value of 5999 gives 5.
      return simulation.toMaybeJson({
        currentValue: getTotalScore(score),
        timeStamp: Math.floor(clock.now() / 1000),
        lowValue: score.low.score,
        mediumValue: score.medium.score,
        highValue: score.high.score,
        lowDuration: score.low.minutes,
        mediumDuration: score.medium.minutes,
        highDuration: score.high.minutes,
      });
    },

    syncHeartRateData: async (max, min, average) => {
      connections.getConnectedWatch('').state.update({ heartStatistics: { max, min, average } });
    },

    // The name comes without its extension: "run1" is looked up as run1.txt, and the full path is
    // returned if that file exists.
    checkSportGpsPath: async (name) => {
      const path = pendingRecords.getDocumentPath(`${name}.txt`);
      if (!(await files.exists(path)))
        throw new OperationFailure(CommandFailureCode.other, 'The track does not exist');
      return path;
    },
    // A value with a slash is used unchanged as a path, while a bare name such as "run1.txt" is
    // first resolved to a document path.
    deleteFile: (_mac, file) => files.remove(getTrackPath(file)),

    // The app sends the weather in two formats. The watch shows the one that came last.
    sendWeather: saveWeather,
    sendNewWeather: saveWeather,

    findDevice: async (mac) => {
      const watch = connections.getConnectedWatch(mac);
      watch.state.update({ isRinging: true });
      // The wait is not awaited, so findDevice resolves once the ringing has begun. If the wait
      // fails, the flag is cleared on the watch held here, because stopRinging would look up a
      // connection that may be gone.
      connections
        .getConnectionTask(watch)
        .wait(RINGING_DURATION_MS)
        .then(() => {
          // The ringing may have been stopped during the 30 seconds. No event is sent then, so
          // findWatch marks a ringing that ran its full time.
          if (!watch.state.value.isRinging) return;
          stopRinging(watch.mac);
          emit('DeviceBaseEvent', { category: 'findWatch' });
        })
        .catch(() => watch.state.update({ isRinging: false }));
    },
    stopFindDevice: async (mac) => stopRinging(mac),

    reportJsError: async (name, message, stack) => appLog.addLine('JsError', `${name} ${message} ${stack}`),
  };
}
