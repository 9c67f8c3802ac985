import { toastShort } from '../../app/widgets/toast';
import { NoticeNames } from '../../device/enumerations';
import { type NotificationSettings, saveNotificationSettings } from '../../device/notificationSettings';
import { Strings } from '../../i18n/lookup';
import { Iot } from '../../platform/native/Iot';
import { type InstalledAppInfo, systemServices } from '../../platform/systemServices';
import { DEFAULT_TIMEOUT_MS, withTimeout } from '../../platform/withTimeout';
import { getSourceTitle } from './noticeSources';

/** Sources that have their own row in the list, in this order. */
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

/** Notification sources that exist on every phone. */
export const alwaysInstalledSources: readonly BuiltInSource[] = ['watchmanager', 'sms'];

/** Sources whose row is only shown for the second watch model. The screen for other apps shows them for every model. */
export const newApps: readonly BuiltInSource[] = ['x', 'skype'];

const equalsIgnoringCase = (one: string, other: string) => one.toLowerCase() === other.toLowerCase();

export function isForwardingEnabled({ packageName }: Partial<NotificationSettings>, appId: string): boolean {
  return packageName?.some((forwardedId) => equalsIgnoringCase(forwardedId, appId)) ?? false;
}

/** Switches the notifications of an app on or off. Changes the settings in place, because two screens share them. */
export function setForwardingEnabled(settings: NotificationSettings, appId: string, isOn: boolean): void {
  const forwardedIds = settings.packageName ?? [];
  if (!isOn)
    settings.packageName = forwardedIds.filter((forwardedId) => !equalsIgnoringCase(forwardedId, appId));
  else if (!isForwardingEnabled(settings, appId))
    settings.packageName = [...forwardedIds, appId.toLowerCase()];
}

/** Changes a setting and saves all of them. If that fails, undoes the change and shows an error. */
export async function changeAndSaveSettings(
  mac: string,
  settings: NotificationSettings,
  isOn: boolean,
  applyChange: (isOn: boolean) => void,
): Promise<void> {
  applyChange(isOn);
  try {
    await saveNotificationSettings(mac, settings);
  } catch {
    applyChange(!isOn);
    toastShort(Strings('set_fail'));
  }
}

/** Returns the installed apps. Adds built-in sources that came with the phone, because the phone leaves them out. */
export async function requestInstalledApps(): Promise<InstalledAppInfo[]> {
  const apps = await withTimeout(DEFAULT_TIMEOUT_MS, systemServices.getInstalledApps());
  if (apps.length === 0) throw new Error('The phone returned no apps.');
  const missingSources = builtInSources.filter(
    (source) =>
      !alwaysInstalledSources.includes(source) &&
      !apps.some(({ packageName }) => equalsIgnoringCase(packageName, NoticeNames[source])),
  );
  const preinstalledApps = await Promise.all(missingSources.map(findPreinstalledApp));
  return [...apps, ...preinstalledApps.flat()];
}

/** Returns the app in a list, or an empty list if it isn't installed or the phone doesn't respond. */
async function findPreinstalledApp(source: BuiltInSource): Promise<InstalledAppInfo[]> {
  const packageName = NoticeNames[source];
  const isInstalled = await withTimeout(DEFAULT_TIMEOUT_MS, Iot.appManager.isSystemHasApp(packageName)).catch(
    () => false,
  );
  return isInstalled ? [{ packageName, versionName: '1.0', appName: getSourceTitle(source), icon: '' }] : [];
}
