/*
 * Implements native calls as thin adapters over the simulation, with one factory for calls about a
 * watch and one for calls about the phone and its user. Calls that need the watch itself go
 * through getConnectedWatch when they run, so they act on the connection of that moment. Switches
 * are read from the watch state and written through setSwitch, while user configs and the Strava
 * code are kept in phoneState. Calls without an effect here resolve to undefined.
 */
import { WatchSettings } from '../../../src/device/enumerations';
import type {
  UnusedPhoneOperations,
  UnusedWatchOperations,
} from '../../../src/platform/native/unusedOperations';
import { SCORE_MONITOR_KEY } from '../../watch/settings';
import { getQrCodeText } from '../../watch/watchInfo';
import { getPairedState, pairWatch, removePairing } from '../pairing';
import type { Services } from '../services';
import { encodeSwitch } from './encodeSwitch';

export function createUnusedWatchOperations({ simulation, motion }: Services): UnusedWatchOperations {
  const { connections, phoneState } = simulation;
  // Reads the current state on each call. A copy kept in the factory would go stale as soon as the
  // state is replaced.
  const getSwitches = (mac: string) => connections.getConnectedWatch(mac).state.value.settings.switches;
  const setCameraSwitch = async (mac: string, isOn: boolean) =>
    connections.getConnectedWatch(mac).setSwitch(WatchSettings.watch_camera, isOn);

  /** Checks only the connection. The binding steps have already been completed when a watch is connected. */
  const requireConnection = async (mac: string) => {
    connections.getConnectedWatch(mac);
  };

  return {
    setR1AndR1Sign: requireConnection,
    sendR1AndSign: requireConnection,
    setKeyAndSessionKey: requireConnection,
    sendR2CheckResult: requireConnection,
    sendAuthRequest: requireConnection,
    sendAuthResult: requireConnection,
    bindDevice: requireConnection,

    // Pairing takes the watch object and so needs a connection, while removing or checking a
    // pairing takes only the mac.
    pairingDevice: async (mac) => pairWatch(simulation, connections.getConnectedWatch(mac)),
    removePairingDevice: async (mac) => removePairing(simulation, mac),
    checkDbStoreK1: async (mac) => getPairedState(simulation, mac).isPaired,
    getQrcodeInfo: async (mac) => getQrCodeText(connections.getConnectedWatch(mac).info),
    getColors: async (mac) => simulation.toMaybeJson([connections.getConnectedWatch(mac).info.color]),
    unRegisterReceiver: async () => undefined,

    // Passes on the whole map with one entry set, so the configs of other users stay in it.
    saveUserConfig: async (config, userId) =>
      phoneState.update({ userConfigs: { ...phoneState.value.userConfigs, [userId]: config } }),
    getDeviceConfig: async (mac) => simulation.toMaybeJson(getSwitches(mac)),
    openOrCloseCamera: setCameraSwitch,
    switchOpenCamera: setCameraSwitch,
    setVitalityScoreMonitor: async (mac, isOn) =>
      connections.getConnectedWatch(mac).setSwitch(SCORE_MONITOR_KEY, isOn),
    // A switch that is missing from the state gives undefined, which the comparison turns into
    // false before it is encoded.
    getVitalityScoreMonitor: async (mac) =>
      simulation.toMaybeJson([encodeSwitch(getSwitches(mac)[SCORE_MONITOR_KEY] === true)]),

    setPhoneSportData: () => requireConnection(''),
    getCurrentLocation: () => motion.requestPositionJson(),
    startUpdateHeading: async () => undefined,
    stopUpdateHeading: async () => undefined,
  };
}

export function createUnusedPhoneOperations({
  simulation,
  pendingRecords,
  pushConnection,
  user,
}: Services): UnusedPhoneOperations {
  return {
    // Uploaded records are never needed again.
    updateExeciseDatas: async (records) =>
      pendingRecords.removeRecords(records.filter(({ isUpLoad }) => isUpLoad)),
    initGoogleFit: async () => user.requireConsent('the fitness data'),
    saveStravaCode: async (stravaCode) => simulation.phoneState.update({ stravaCode }),
    // An undefined locale selects the default of the runtime. Without the hour option the resolved
    // options would have no hour12 value at all.
    getPhoneIs12Hour: async () =>
      new Intl.DateTimeFormat(undefined, { hour: 'numeric' }).resolvedOptions().hour12 === true,
    setBar: async () => undefined,
    stopGetMusic: async () => undefined,
    openMqttRequest: async () => pushConnection.isConnected,
    isMqttRequest: async () => pushConnection.isConnected,
    hasPermission: async (name) => user.hasPermission(name),
    // The answer is applied first and the permission is then read back, so this call and
    // hasPermission give the same result.
    requestPermission: async (name) => {
      user.answerPermissionRequest([name]);
      return user.hasPermission(name);
    },
  };
}
