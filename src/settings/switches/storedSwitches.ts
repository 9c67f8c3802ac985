import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { StorageUtils } from '../../platform/StorageUtils';
import { WATCH_SWITCHES } from '../../platform/storageKeys';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { getWatchSwitch, type SwitchName } from './watchSwitches';

type Switches = Partial<Record<SwitchName, boolean>>;

/** Settings of one watch that the phone has stored, in addition to the native record of the user. */
interface StoredSwitches {
  /** Values that the watch has, as far as the phone knows. */
  reported: Switches;
  /** Values that the watch hasn't accepted yet, for example because it was disconnected. */
  owed: Switches;
  /** Whether the watch was added or reset, and hasn't received the user's settings yet. */
  isNew?: boolean;
}

const emptySwitches: StoredSwitches = { reported: {}, owed: {} };
const log = (message: string) => ConsoleLog._onConsoleLog('storedSwitches', message);

let switchesPromise: Promise<Record<string, StoredSwitches>> | undefined;

/**
 * Loads the settings of all watches, by MAC address. Throws an error if they can't be read, so that they aren't
 * overwritten.
 */
function loadSwitches(): Promise<Record<string, StoredSwitches>> {
  switchesPromise ??= new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load<Record<string, StoredSwitches> | null>(
      WATCH_SWITCHES,
      (switchesByMac) => resolve(switchesByMac ?? {}),
      (name, message) => (name === 'NotFoundError' ? resolve({}) : reject(new Error(message))),
    ),
  );
  switchesPromise.catch(() => {
    switchesPromise = undefined;
  });
  return switchesPromise;
}

async function updateSwitches(
  mac: string,
  update: (switches: StoredSwitches) => StoredSwitches,
): Promise<void> {
  const key = mac.toLowerCase();
  try {
    const switchesByMac = await loadSwitches();
    switchesByMac[key] = update(switchesByMac[key] ?? emptySwitches);
    void StorageUtils.getInstance()._sava3(WATCH_SWITCHES, switchesByMac, null);
  } catch (error) {
    log(`the switches could not be saved: ${(error as Error).message}`);
  }
}

function omitSwitch(switches: Switches, name: SwitchName): Switches {
  const { [name]: _, ...others } = switches;
  return others;
}

/** Stores a value that was changed on the watch. It replaces any value that was still waiting to be sent. */
export const saveSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  updateSwitches(mac, (switches) => ({
    ...switches,
    reported: { ...switches.reported, [name]: isOn },
    owed: omitSwitch(switches.owed, name),
  }));

/** Stores a value that the watch has accepted. If the user has selected another one since, that one is still sent. */
export const saveAcceptedSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  updateSwitches(mac, (switches) => ({
    ...switches,
    reported: { ...switches.reported, [name]: isOn },
    owed: switches.owed[name] === isOn ? omitSwitch(switches.owed, name) : switches.owed,
  }));

/**
 * Stores a value that the watch hasn't accepted yet. Call this before the value is sent. If the user then sees another
 * value on the watch, a late rejection can't bring this one back.
 */
export const savePendingSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  updateSwitches(mac, (switches) => ({ ...switches, owed: { ...switches.owed, [name]: isOn } }));

/**
 * Removes a value that was still waiting to be sent if the watch has another one. The same value is still sent, because
 * the watch may have accepted only one of its two switches for calls.
 */
export const discardPendingSwitch = (mac: string, name: SwitchName, shownValue: boolean) =>
  updateSwitches(mac, (switches) =>
    switches.owed[name] === shownValue ? switches : { ...switches, owed: omitSwitch(switches.owed, name) },
  );

/** Marks a watch as new, and deletes the settings that the phone has stored for it. */
export const markWatchAsAdded = (mac: string) =>
  updateSwitches(mac, () => ({ ...emptySwitches, isNew: true }));

export const markWatchAsReset = (mac: string) =>
  updateSwitches(mac, (switches) => ({ ...switches, isNew: true }));

/**
 * Sends the settings that a newly connected watch lacks. Leaves its other settings alone, because the user may have
 * changed them on the watch. If the watch rejects a setting or doesn't respond, the next one is still sent.
 */
export async function sendMissingSwitches(mac: string, userId: string): Promise<void> {
  await runAndLogFailure(async () => {
    const { isNew, reported, owed } = await loadSwitchesOf(mac);
    if (isNew) await runAndLogFailure(() => setUpNewWatch(mac, userId, reported));
    for (const name of Object.keys(owed) as SwitchName[])
      await runAndLogFailure(() => sendPendingSwitch(mac, name));
  });
}

async function runAndLogFailure(send: () => Promise<void>): Promise<void> {
  try {
    await send();
  } catch (error) {
    log(`not all switches could be sent to the watch: ${(error as Error).message}`);
  }
}

const loadSwitchesOf = async (mac: string) => (await loadSwitches())[mac.toLowerCase()] ?? emptySwitches;

async function sendPendingSwitch(mac: string, name: SwitchName): Promise<void> {
  // The value may have changed while the other settings were being sent.
  const isOn = (await loadSwitchesOf(mac)).owed[name];
  if (isOn === undefined) return;
  const { writeValue, responseCount = 1 } = getWatchSwitch(name);
  await withTimeout(responseCount * DEFAULT_TIMEOUT_MS, writeValue(mac, isOn));
  await saveAcceptedSwitch(mac, name, isOn);
}

async function setUpNewWatch(mac: string, userId: string, reported: Switches): Promise<void> {
  // This waits for up to three responses.
  await withTimeout(3 * DEFAULT_TIMEOUT_MS, sendAllSwitches(mac, userId, reported));
  await updateSwitches(mac, (switches) => ({ ...switches, isNew: false }));
}

async function sendAllSwitches(mac: string, userId: string, switches: Switches): Promise<void> {
  const response = await Iot.devicesManager.getUserConfig(userId);
  const config = { ...parseMaybeJson(response ?? {}) };
  for (const [name, isOn] of Object.entries(switches)) {
    const { configKey } = getWatchSwitch(name as SwitchName);
    if (configKey) config[configKey] = isOn;
  }
  if (Object.keys(config).length === 0) return;
  const isJson = typeof response === 'string';
  await Iot.devicesManager.setAllMsgSwitch(mac, isJson ? JSON.stringify(config) : config);
  // The record contains only one of the watch's two switches for calls.
  if (config.callRemind !== undefined) await Iot.devicesManager.setCallSwitch(mac, config.callRemind);
}
