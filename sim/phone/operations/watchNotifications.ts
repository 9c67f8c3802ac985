import type {
  IosNotifySwitchState,
  WatchNotificationOperations,
} from '../../../src/platform/native/watchSettings';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { type Forwarding, factoryNotices } from '../../watch/settings';
import { grantNotificationAccess } from '../pairing';
import type { Services } from '../services';

const ON = 1;
const OFF = 2;

function switchState({ isOn, single }: Forwarding): IosNotifySwitchState {
  return { main: isOn ? ON : OFF, single };
}

export function watchNotifications({ simulation, person }: Services): WatchNotificationOperations {
  const { links, kind, phone } = simulation;

  function change(watch: SimulatedWatch, changes: Partial<Forwarding>): IosNotifySwitchState {
    const forwarding = { ...watch.state.value.settings.forwarding, ...changes };
    watch.changeSettings({ forwarding });
    return switchState(forwarding);
  }

  function visitNoticePage(page: string): void {
    person.visitPage(page);
    if (person.isWilling) grantNotificationAccess(simulation, true);
  }

  return {
    isNotificationOpenning: async (mac) => {
      if (kind === 'android') return phone.value.isNotificationAccessGranted;
      return switchState(links.watch(mac).state.value.settings.forwarding);
    },

    openNotification: async () => visitNoticePage('notification access'),

    setMessageSwitch: async (mac, apps) => {
      change(links.watch(mac), { apps, isOn: (JSON.parse(apps) as { totalToggle: boolean }).totalToggle });
    },

    // The empty text stands for two steps: "false" asks the person to pair, "true" sets what is usual.
    setMsgSwitch: async (mac, bits, on) => {
      const watch = links.watch(mac);
      if (bits === '') {
        if (!on) {
          visitNoticePage('pairing');
          return null;
        }
        return change(watch, { isOn: phone.value.isNotificationAccessGranted, single: factoryNotices() });
      }
      return change(watch, { single: [...bits].reverse().map(Number) });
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
