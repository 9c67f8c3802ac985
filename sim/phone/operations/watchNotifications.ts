import type {
  IosNotifySwitchState,
  WatchNotificationOperations,
} from '../../../src/platform/native/watchSettings';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { type Forwarding, factoryNotices } from '../../watch/settings';
import { readable } from '../failures';
import { grantNotificationAccess, pairedState } from '../pairing';
import type { Services } from '../services';

const ON = 1;
const OFF = 2;

export function watchNotifications({ simulation, person }: Services): WatchNotificationOperations {
  const { links, kind, phone, around } = simulation;

  /** An iOS phone hands its notices on as long as its own settings say so; the watch only picks from them. */
  function switchState({ mac, state }: SimulatedWatch): IosNotifySwitchState {
    const main = pairedState(simulation, mac).ancsState ? ON : OFF;
    return { main, single: state.value.settings.forwarding.single };
  }

  function change(watch: SimulatedWatch, changes: Partial<Forwarding>): void {
    watch.changeSettings({ forwarding: { ...watch.state.value.settings.forwarding, ...changes } });
  }

  return {
    isNotificationOpenning: async (mac) => {
      if (kind === 'android') return phone.value.isNotificationAccessGranted;
      return switchState(links.watch(mac));
    },

    openNotification: async () =>
      void person.visitPage('Notification access', () => grantNotificationAccess(simulation, true)),

    setMessageSwitch: async (mac, apps) => change(links.watch(mac), { apps: readable(apps) }),

    // The empty text stands for two steps: "false" asks the person to pair, "true" sets what is usual.
    setMsgSwitch: async (mac, bits, on) => {
      const watch = links.watch(mac);
      if (bits === '' && !on) {
        if (person.isWilling) grantNotificationAccess(simulation, true);
        return null;
      }
      change(watch, { single: bits === '' ? factoryNotices() : [...bits].reverse().map(Number) });
      const state = switchState(watch);
      around.emit('DeviceBaseEvent', { category: 'ConfirmNotifySwitch', ...state });
      return state;
    },

    setAllMsgSwitch: async (mac, config) => {
      const watch = links.watch(mac);
      const switches = typeof config === 'string' ? JSON.parse(config) : config;
      for (const [name, isOn] of Object.entries((switches ?? {}) as Record<string, boolean>)) {
        watch.changeSwitch(name, isOn);
      }
    },
  };
}
