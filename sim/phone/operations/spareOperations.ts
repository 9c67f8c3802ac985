/*
 * Builds the native operations for a linked watch and for the phone itself on top of the shared
 * services. Calls about a watch look up its link by mac when they run and then read or change the
 * state behind it, so no watch is cached between calls. Calls with nothing to simulate resolve to
 * undefined. The others hand over to pairing, motion, shelf, push or person, which hold the state.
 */
import { WatchSettings } from '../../../src/device/enumerations';
import type {
  SparePhoneOperations,
  SpareWatchOperations,
} from '../../../src/platform/native/spareOperations';
import { qrText } from '../../watch/models';
import { SCORE_MONITOR } from '../../watch/settings';
import { pair, pairedState, removePairing } from '../pairing';
import type { Services } from '../services';
import { onOff } from './onOff';

export function spareWatchOperations({ simulation, motion }: Services): SpareWatchOperations {
  const { links, phone } = simulation;
  const switchesOf = (mac: string) => links.watch(mac).state.value.settings.switches;
  const switchCamera = async (mac: string, on: boolean) =>
    links.watch(mac).changeSwitch(WatchSettings.watch_camera, on);

  /** A link that stands has taken these steps already. */
  const needsLink = async (mac: string) => {
    // The function is async, so an error thrown by this lookup reaches the caller as a rejected
    // promise.
    links.watch(mac);
  };

  return {
    setR1AndR1Sign: needsLink,
    sendR1AndSign: needsLink,
    setKeyAndSessionKey: needsLink,
    sendR2CheckResult: needsLink,
    sendAuthRequest: needsLink,
    sendAuthResult: needsLink,
    bindDevice: needsLink,

    pairingDevice: async (mac) => pair(simulation, links.watch(mac)),
    removePairingDevice: async (mac) => removePairing(simulation, mac),
    checkDbStoreK1: async (mac) => pairedState(simulation, mac).isPaired,
    getQrcodeInfo: async (mac) => qrText(links.watch(mac).model),
    getColors: async (mac) => simulation.form([links.watch(mac).model.color]),
    unRegisterReceiver: async () => undefined,

    // The spread keeps the configs of other users. With entries for a and b, saving b replaces
    // that entry and passes a on as it was.
    saveUserConfig: async (config, userId) =>
      phone.change({ userConfigs: { ...phone.value.userConfigs, [userId]: config } }),
    getDeviceConfig: async (mac) => simulation.form(switchesOf(mac)),
    openOrCloseCamera: switchCamera,
    switchOpenCamera: switchCamera,
    setVitalityScoreMonitor: async (mac, on) => links.watch(mac).changeSwitch(SCORE_MONITOR, on),
    // A switch without a value is undefined, and the comparison with true makes it count as off.
    getVitalityScoreMonitor: async (mac) => simulation.form([onOff(switchesOf(mac)[SCORE_MONITOR] === true)]),

    setPhoneSportData: () => needsLink(''),
    getCurrentLocation: () => motion.fix(),
    startUpdateHeading: async () => undefined,
    stopUpdateHeading: async () => undefined,
  };
}

export function sparePhoneOperations({ simulation, shelf, push, person }: Services): SparePhoneOperations {
  return {
    // Nobody asks for uploaded records again.
    updateExeciseDatas: async (records) => shelf.remove(records.filter(({ isUpLoad }) => isUpLoad)),
    initGoogleFit: async () => person.demand('the fitness data'),
    saveStravaCode: async (stravaCode) => simulation.phone.change({ stravaCode }),
    // The resolved options contain hour12 only because the hour option is given. The comparison
    // with true turns an undefined value into false.
    getPhoneIs12Hour: async () =>
      new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12 === true,
    setBar: async () => undefined,
    stopGetMusic: async () => undefined,
    openMqttRequest: async () => push.isOpen,
    isMqttRequest: async () => push.isOpen,
    hasPermission: async (name) => person.hasGranted(name),
    requestPermission: async (name) => {
      // The answer has to come before the status is read, because the result is whatever
      // hasGranted reports afterwards.
      person.answerRequest([name]);
      return person.hasGranted(name);
    },
  };
}
