import { toastShort } from '../../app/widgets/toast';
import { NoticeNames } from '../../device/enumerations';
import { type MsgToggle, saveMsgToggle } from '../../device/msgToggle';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';

/** Those that the list names by itself, in its order. */
export const builtInSources = [
  'watchmanager',
  'sms',
  'whatsapp',
  'snapchat',
  'whatsapp_business',
  'truecaller',
  'google_mail',
  'outlook',
  'telegram',
  'messenger',
  'imo',
  'callapp',
  'livetalk',
  'facebook',
  'instagram',
  'line',
  'discord',
  'google_voice',
  'x',
  'skype',
] as const;

export type BuiltInSource = (typeof builtInSources)[number];

/** The second model's. The page of the other apps has them for every watch. */
export const newApps: readonly BuiltInSource[] = ['x', 'skype'];

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

export function isForwarded({ packageName }: Partial<MsgToggle>, id: string): boolean {
  return packageName?.some((one) => isSame(one, id)) ?? false;
}

/** Changes the choice in place: the two screens that edit it share one. */
export function forward(choice: MsgToggle, id: string, isOn: boolean): void {
  const forwarded = choice.packageName ?? [];
  if (!isOn) choice.packageName = forwarded.filter((one) => !isSame(one, id));
  else if (!isForwarded(choice, id)) choice.packageName = [...forwarded, id.toLowerCase()];
}

/** Turns a part of the choice and keeps it. What the phone can't keep is told, and turned back. */
export async function turnAndKeep(
  mac: string,
  choice: MsgToggle,
  isOn: boolean,
  turn: (isOn: boolean) => void,
): Promise<void> {
  turn(isOn);
  try {
    await saveMsgToggle(mac, choice);
  } catch {
    turn(!isOn);
    toastShort(Strings('set_fail'));
  }
}

/** The apps that the user knows. Gmail is one of them, also where it came with the phone. */
export async function knownApps(): Promise<InstalledAppInfo[]> {
  const apps = await withTimeout(DEFAULT_TIMEOUT_MS, systemServices.installedApps());
  if (apps.length === 0) throw new Error('The phone names no apps.');
  const gmail = NoticeNames.google_mail;
  if (apps.some(({ packageName }) => isSame(packageName, gmail))) return apps;
  const isPartOfSystem = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.isSystemHasApp(gmail)).catch(
    () => false,
  );
  if (!isPartOfSystem) return apps;
  return [...apps, { packageName: gmail, versionName: '1.0', appName: 'Gmail', icon: '' }];
}
