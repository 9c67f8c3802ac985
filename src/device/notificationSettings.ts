import { Iot } from '../platform/native/Iot';
import { StorageUtils } from '../platform/StorageUtils';
import { MSGTOGGLE } from '../platform/storageKeys';
import { systemServices } from '../platform/systemServices';
import { NoticeNames } from './enumerations';

/** Which of an Android phone's notices reach the watch. */
export interface NotificationSettings {
  totalToggle: boolean;
  /** Only while the phone is locked. */
  screenOnOff: boolean;
  /** Package names in small letters, and "sms". */
  packageName: string[];
}

/** What a watch is told before the user has chosen. */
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

/** The user's choice; none before the first. It fails when the phone's store does: that is no missing choice. */
export function loadNotificationSettings(): Promise<Partial<NotificationSettings> | undefined> {
  return new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load<Partial<NotificationSettings> | null>(
      MSGTOGGLE,
      (stored) => resolve(stored ?? undefined),
      (name, message) => (name === 'NotFoundError' ? resolve(undefined) : reject(new Error(message))),
    ),
  );
}

/** It fails when the phone can't store the choice. A watch that is away hears of it when it connects again. */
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

/** Android: the app can only hand on the text messages that it may read. */
export function requestSmsPermissions(): void {
  systemServices.requestPermissions(['READ_SMS', 'RECEIVE_SMS']).catch(() => {});
}
