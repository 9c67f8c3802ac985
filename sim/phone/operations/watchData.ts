import { DeviceEvents } from '../../../src/device/enumerations';
import type { WatchDataOperations } from '../../../src/platform/native/watchData';
import { totalScore } from '../../watch/records';
import type { Services } from '../services';

export function watchData({ simulation, sync }: Services): Partial<WatchDataOperations> {
  const { links, around } = simulation;

  return {
    getFirmwareVersion: async (mac) => links.watch(mac).state.value.firmware,
    getSnNumber: async (mac) => links.watch(mac).model.serialNumber,

    getBattery: async (mac) => {
      const watch = links.watch(mac);
      watch.live();
      around.emit(DeviceEvents.device_base_event, watch.batteryReport());
    },

    sendCurrentTime: async (mac) => {
      links.watch(mac);
    },

    queryDataNotUpload: async (mac) => sync.start(links.watch(mac)),

    getCurrentVitalityScore: async (mac) => {
      const score = links.watch(mac).score();
      return simulation.form({
        currentValue: totalScore(score),
        timeStamp: Math.floor(around.clock.now() / 1000),
        lowValue: score.low.score,
        mediumValue: score.medium.score,
        highValue: score.high.score,
        lowDuration: score.low.minutes,
        mediumDuration: score.medium.minutes,
        highDuration: score.high.minutes,
      });
    },
  };
}
