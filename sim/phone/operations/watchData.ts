import type { WatchDataOperations } from '../../../src/platform/native/watchData';
import { totalScore } from '../../watch/records';
import { CommandFailure, Refusal, readable } from '../failures';
import type { Services } from '../services';

const RINGING_TIME = 30_000;

export function watchData({ simulation, shelf, sync, log }: Services): WatchDataOperations {
  const { links, around } = simulation;
  const { files, clock, emit } = around;

  const stopRinging = (mac: string) => links.watch(mac).state.change({ isRinging: false });
  const keepWeather = async (mac: string, weather: string) =>
    links.watch(mac).state.change({ weather: readable(weather) });
  /** iOS names a track by its file, Android by its path. */
  const pathOf = (file: string) => (file.includes('/') ? file : shelf.path(file));

  return {
    getFirmwareVersion: async (mac) => links.watch(mac).state.value.firmware,
    getSnNumber: async (mac) => links.watch(mac).model.serialNumber,

    getBattery: async (mac) => {
      const watch = links.watch(mac);
      watch.live();
      emit('DeviceBaseEvent', watch.batteryReport());
    },

    // The watch lives by the phone's clock anyway.
    sendCurrentTime: async (mac) => {
      links.watch(mac);
    },

    queryDataNotUpload: async (mac) => sync.start(links.watch(mac)),

    getCurrentVitalityScore: async (mac) => {
      const score = links.watch(mac).score();
      return simulation.form({
        currentValue: totalScore(score),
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
      links.watch('').state.change({ heartStatistics: { max, min, average } });
    },

    checkSportGpsPath: async (name) => {
      const path = shelf.path(`${name}.txt`);
      if (!(await files.exists(path))) throw new Refusal(CommandFailure.other, 'There is no such track');
      return path;
    },
    deleteFile: (_mac, file) => files.remove(pathOf(file)),

    // Both forms are sent; a watch shows the one that came last.
    sendWeather: keepWeather,
    sendNewWeather: keepWeather,

    findDevice: async (mac) => {
      const watch = links.watch(mac);
      watch.state.change({ isRinging: true });
      links
        .link(watch)
        .wait(RINGING_TIME)
        .then(() => {
          if (!watch.state.value.isRinging) return;
          stopRinging(watch.mac);
          emit('DeviceBaseEvent', { category: 'findWatch' });
        })
        .catch(() => watch.state.change({ isRinging: false }));
    },
    stopFindDevice: async (mac) => stopRinging(mac),

    reportJsError: async (name, message, stack) => log.add('JsError', `${name} ${message} ${stack}`),
  };
}
