/*
 * Controls which phone notifications a watch shows. What the phone lets through is kept in the
 * phone and pairing state, what the watch selects is kept in its forwarding settings, and
 * getNotifySwitchState joins the two for iOS. Both setMessageSwitch and setMsgSwitch write through
 * updateForwarding, each to its own field.
 */
import type {
  IosNotifySwitchState,
  WatchNotificationOperations,
} from '../../../src/platform/native/watchSettings';
import type { SimulatedWatch } from '../../watch/SimulatedWatch';
import { createDefaultForwardingFlags, type NoticeForwarding } from '../../watch/settings';
import { validateJson } from '../failures';
import { getPairedState, setNotificationAccess } from '../pairing';
import type { Services } from '../services';

const ON = 1;
/**
 * Off is 2 and not 0, so a plain truthiness test of main would take both values for on.
 */
const OFF = 2;

export function createNotificationOperations({ simulation, user }: Services): WatchNotificationOperations {
  const { connections, os, phoneState, environment } = simulation;

  /**
   * Returns which notifications the watch shows on iOS. The phone forwards all of them if its settings allow it, and
   * the watch selects some.
   */
  function getNotifySwitchState({ mac, state }: SimulatedWatch): IosNotifySwitchState {
    const main = getPairedState(simulation, mac).ancsState ? ON : OFF;
    return { main, single: state.value.settings.forwarding.single };
  }

  function updateForwarding(watch: SimulatedWatch, changes: Partial<NoticeForwarding>): void {
    // The forwarding object is rebuilt with the old fields first, so a change of apps keeps single
    // and the other way round.
    watch.updateSettings({ forwarding: { ...watch.state.value.settings.forwarding, ...changes } });
  }

  return {
    isNotificationOpenning: async (mac) => {
      // On Android the answer is a plain boolean for the whole phone, and no connected watch is
      // needed.
      if (os === 'android') return phoneState.value.isNotificationAccessGranted;
      return getNotifySwitchState(connections.getConnectedWatch(mac));
    },

    // The result of the visit is discarded, so the operation does not wait for it or report its
    // outcome.
    openNotification: async () =>
      void user.visitSystemSettings('Notification access', () => setNotificationAccess(simulation, true)),

    setMessageSwitch: async (mac, apps) =>
      updateForwarding(connections.getConnectedWatch(mac), { apps: validateJson(apps) }),

    // An empty string has two meanings: with `isOn` false the user is asked to pair, with true the defaults are set.
    setMsgSwitch: async (mac, sourceBits, isOn) => {
      const watch = connections.getConnectedWatch(mac);
      // This case returns null without changing the forwarding or sending an event. Notification
      // access changes only if the user accepts requests.
      if (sourceBits === '' && !isOn) {
        if (user.acceptsRequests) setNotificationAccess(simulation, true);
        return null;
      }
      // The last character belongs to the first flag, so "011" becomes [1, 1, 0].
      updateForwarding(watch, {
        single: sourceBits === '' ? createDefaultForwardingFlags() : [...sourceBits].reverse().map(Number),
      });
      const switchState = getNotifySwitchState(watch);
      environment.emit('DeviceBaseEvent', { category: 'ConfirmNotifySwitch', ...switchState });
      return switchState;
    },

    setAllMsgSwitch: async (mac, config) => {
      const watch = connections.getConnectedWatch(mac);
      const switches = typeof config === 'string' ? JSON.parse(config) : config;
      // A null config, given directly or as the JSON text null, becomes an empty object, so no
      // switch is changed.
      for (const [name, isOn] of Object.entries((switches ?? {}) as Record<string, boolean>)) {
        watch.setSwitch(name, isOn);
      }
    },
  };
}
