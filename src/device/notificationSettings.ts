import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { MSGTOGGLE } from '../platform/storageKeys';
import { systemServices } from '../platform/systemServices';
import { NoticeNames } from './enumerations';

/** Which notifications of an Android phone are forwarded to the watch. */
export interface NotificationSettings {
  /** Whether notifications are forwarded at all. */
  totalToggle: boolean;
  /** Whether to forward notifications only while the phone is locked. */
  screenOnOff: boolean;
  /** Package names in lower case, and "sms". */
  packageName: string[];
}

/** The settings that apply until the user changes them. */
export const defaultMsgToggle: NotificationSettings = {
  totalToggle: true,
  screenOnOff: false,
  packageName: [
    NoticeNames.whatsapp,
    NoticeNames.snapchat,
    NoticeNames.whatsapp_business,
    NoticeNames.truecaller,
    NoticeNames.telegram,
    NoticeNames.messenger,
    NoticeNames.imo,
    NoticeNames.callapp,
    NoticeNames.livetalk,
    NoticeNames.facebook,
    NoticeNames.instagram,
    NoticeNames.tictok,
    NoticeNames.line,
    NoticeNames.discord,
    NoticeNames.google_voice,
    NoticeNames.sms,
    NoticeNames.google_mail,
    NoticeNames.outlook,
    NoticeNames.watchmanager,
    NoticeNames.skype,
    NoticeNames.x,
  ],
};

/**
 * Loads the user's settings. Returns undefined if there are none yet. Throws an error if they can't be read, because
 * that doesn't mean that there are none.
 */
export function loadNotificationSettings(): Promise<Partial<NotificationSettings> | undefined> {
  return new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load<Partial<NotificationSettings> | null>(
      MSGTOGGLE,
      (stored) => resolve(stored ?? undefined),
      (name, message) => (name === 'NotFoundError' ? resolve(undefined) : reject(new Error(message))),
    ),
  );
}

/**
 * Saves the settings and sends them to the watch. Throws an error if they can't be saved. If the watch isn't connected,
 * it gets them at the next connection.
 */
export async function saveNotificationSettings(
  mac: string,
  { totalToggle, screenOnOff, packageName }: NotificationSettings,
) {
  const settings = { totalToggle, screenOnOff, packageName };
  await StorageUtils.getInstance()._sava3(MSGTOGGLE, settings, null);
  sendNotificationSettings(mac, settings);
}

export function sendNotificationSettings(mac: string, settings: Partial<NotificationSettings>): void {
  Iot.devicesManager.setMessageSwitch(mac, JSON.stringify(settings)).catch(() => {});
}

/** Requests the permissions that the app needs on Android to forward text messages. */
export function requestSmsPermissions(): void {
  systemServices.requestPermissions(['READ_SMS', 'RECEIVE_SMS']).catch(() => {});
}
