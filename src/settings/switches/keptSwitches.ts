import { ConsoleLog } from '../../platform/ConsoleLog';
import { Iot } from '../../platform/native/Iot';
import { parseMaybeJson } from '../../platform/native/nativeResults';
import { StorageUtils } from '../../platform/StorageUtils';
import { WATCH_SWITCHES } from '../../platform/storageKeys';
import { type SwitchName, switchNamed } from './watchSwitches';

type Switches = Partial<Record<SwitchName, boolean>>;

/** What the phone knows of the switches of one watch, beside the record that it keeps for their user. */
interface KeptSwitches {
  /** As its wearer has turned them. */
  reported: Switches;
  /** What it has refused or could not hear. */
  owed: Switches;
  /** It was added or reset, and has nothing of the user's yet. */
  isNew?: boolean;
}

const nothing: KeptSwitches = { reported: {}, owed: {} };
const log = (message: string) => ConsoleLog._onConsoleLog('keptSwitches', message);

let stored: Promise<Record<string, KeptSwitches>> | undefined;

/** By the watch's address. It fails when the phone's store does: what is there must not be written over. */
function load(): Promise<Record<string, KeptSwitches>> {
  stored ??= new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load<Record<string, KeptSwitches> | null>(
      WATCH_SWITCHES,
      (all) => resolve(all ?? {}),
      (name, message) => (name === 'NotFoundError' ? resolve({}) : reject(new Error(message))),
    ),
  );
  stored.catch(() => {
    stored = undefined;
  });
  return stored;
}

async function change(mac: string, edit: (kept: KeptSwitches) => KeptSwitches): Promise<void> {
  const key = mac.toLowerCase();
  try {
    const all = await load();
    all[key] = edit(all[key] ?? nothing);
    void StorageUtils.getInstance()._sava3(WATCH_SWITCHES, all, null);
  } catch (error) {
    log(`not kept: ${(error as Error).message}`);
  }
}

function without(switches: Switches, name: SwitchName): Switches {
  const { [name]: _, ...others } = switches;
  return others;
}

/** The watch has it so, whatever it was told before. */
export const keepSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  change(mac, (kept) => ({
    ...kept,
    reported: { ...kept.reported, [name]: isOn },
    owed: without(kept.owed, name),
  }));

/** The user wants it so, and the watch doesn't know yet. */
export const oweSwitch = (mac: string, name: SwitchName, isOn: boolean) =>
  change(mac, (kept) => ({ ...kept, owed: { ...kept.owed, [name]: isOn } }));

export const onWatchAdded = (mac: string) => change(mac, () => ({ ...nothing, isNew: true }));

export const onWatchReset = (mac: string) => change(mac, (kept) => ({ ...kept, isNew: true }));

/** Gives a watch that has just connected what it lacks. The rest is its wearer's own business. */
export async function bringSwitches(mac: string, userId: string): Promise<void> {
  try {
    const { isNew, reported, owed } = (await load())[mac.toLowerCase()] ?? nothing;
    if (isNew) {
      await bringAll(mac, userId, reported);
      await change(mac, (kept) => ({ ...kept, isNew: false }));
    }
    for (const [name, isOn] of Object.entries(owed) as [SwitchName, boolean][]) {
      await switchNamed(name).write(mac, isOn);
      await keepSwitch(mac, name, isOn);
    }
  } catch (error) {
    log(`the watch has not taken all: ${(error as Error).message}`);
  }
}

async function bringAll(mac: string, userId: string, reported: Switches): Promise<void> {
  const answer = await Iot.devicesManager.getUserConfig(userId);
  const config = { ...parseMaybeJson(answer ?? {}) };
  for (const [name, isOn] of Object.entries(reported)) {
    const { kept } = switchNamed(name as SwitchName);
    if (kept) config[kept] = isOn;
  }
  if (Object.keys(config).length === 0) return;
  const isText = typeof answer === 'string';
  await Iot.devicesManager.setAllMsgSwitch(mac, isText ? JSON.stringify(config) : config);
  // That record knows only one of the two switches by which a watch tells of calls.
  if (config.callRemind !== undefined) await Iot.devicesManager.setCallSwitch(mac, config.callRemind);
}
