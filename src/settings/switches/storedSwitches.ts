import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { StorageUtils } from '../../platform/StorageUtils';
import { WATCH_SWITCHES } from '../../platform/storageKeys';
import { getWatchSwitch, type SwitchName } from './watchSwitches';

type Switches = Partial<Record<SwitchName, boolean>>;

/** What the phone knows of the switches of one watch, beside the record that it keeps for their user. */
interface StoredSwitches {
  /** As its wearer has turned them. */
  reported: Switches;
  /** What it has refused or could not hear. */
  owed: Switches;
  /** It was added or reset, and has nothing of the user's yet. */
  isNew?: boolean;
}

const emptySwitches: StoredSwitches = { reported: {}, owed: {} };
const log = (message: string) => ConsoleLog._onConsoleLog('keptSwitches', message);

let switchesPromise: Promise<Record<string, StoredSwitches>> | undefined;

/** By the watch's address. It fails when the phone's store does: what is there must not be written over. */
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
    log(`not kept: ${(error as Error).message}`);
  }
}

function omitSwitch(switches: Switches, name: SwitchName): Switches {
  const { [name]: _, ...others } = switches;
  return others;
}

/** The watch has it so, whatever it was told before. */
export const saveSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  updateSwitches(mac, (switches) => ({
    ...switches,
    reported: { ...switches.reported, [name]: isOn },
    owed: omitSwitch(switches.owed, name),
  }));

/** The user wants it so, and the watch doesn't know yet. */
export const savePendingSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  updateSwitches(mac, (switches) => ({ ...switches, owed: { ...switches.owed, [name]: isOn } }));

export const onWatchAdded = (mac: string) => updateSwitches(mac, () => ({ ...emptySwitches, isNew: true }));

export const onWatchReset = (mac: string) =>
  updateSwitches(mac, (switches) => ({ ...switches, isNew: true }));

/** Gives a watch that has just connected what it lacks. The rest is its wearer's own business. */
export async function sendMissingSwitches(mac: string, userId: string): Promise<void> {
  try {
    const { isNew, reported, owed } = (await loadSwitches())[mac.toLowerCase()] ?? emptySwitches;
    if (isNew) {
      await sendAllSwitches(mac, userId, reported);
      await updateSwitches(mac, (switches) => ({ ...switches, isNew: false }));
    }
    for (const [name, isOn] of Object.entries(owed) as [SwitchName, boolean][]) {
      await getWatchSwitch(name).writeValue(mac, isOn);
      await saveSwitch(mac, name, isOn);
    }
  } catch (error) {
    log(`the watch has not taken all: ${(error as Error).message}`);
  }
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
  // That record knows only one of the two switches by which a watch tells of calls.
  if (config.callRemind !== undefined) await Iot.devicesManager.setCallSwitch(mac, config.callRemind);
}
