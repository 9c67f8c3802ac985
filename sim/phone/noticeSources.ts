import { NoticeNames } from '../../src/device/enumerations';
import type { Phone } from '../../src/platform/PhoneApi';
import type { NoticeForwarding } from '../watch/settings';

export interface NoticeSource {
  name: string;
  /** `packageName` identifies the app on Android, `index` on iOS and on the watch. */
  packageName: string;
  index: number;
}

/** Index that is shared by all apps without an index of their own. */
const OTHER_APPS_INDEX = 255;

const createSource = (name: string, packageName: string, index = OTHER_APPS_INDEX) => ({
  name,
  packageName,
  index,
});

/** The apps whose notifications can be forwarded to a watch. */
export const NOTICE_SOURCES: readonly NoticeSource[] = [
  createSource('Text messages', NoticeNames.sms, 0),
  createSource('QIV Watch', NoticeNames.watchmanager, 7),
  createSource('WhatsApp', NoticeNames.whatsapp, 8),
  createSource('Snapchat', NoticeNames.snapchat, 9),
  createSource('WhatsApp Business', NoticeNames.whatsapp_business, 10),
  createSource('Truecaller', NoticeNames.truecaller, 11),
  createSource('Telegram', NoticeNames.telegram, 12),
  createSource('Messenger', NoticeNames.messenger, 13),
  createSource('imo', NoticeNames.imo, 14),
  createSource('Callapp', NoticeNames.callapp, 15),
  createSource('Livetalk', NoticeNames.livetalk, 16),
  createSource('Facebook', NoticeNames.facebook, 17),
  createSource('Instagram', NoticeNames.instagram, 18),
  createSource('Line', NoticeNames.line, 20),
  createSource('Discord', NoticeNames.discord, 21),
  createSource('Google Voice', NoticeNames.google_voice, 22),
  createSource('Gmail', NoticeNames.google_mail, 27),
  createSource('Outlook', NoticeNames.outlook, 29),
  createSource('Apple Health', 'com.example.health', 41),
  createSource('TikTok', NoticeNames.tictok),
  createSource('X', NoticeNames.x),
  createSource('Skype', NoticeNames.skype),
  createSource('Trains', 'com.example.trains'),
  createSource('Recipes', 'com.example.recipes'),
];

interface MessageSwitches {
  totalToggle: boolean;
  /** Whether to forward notifications only while the phone is locked. */
  screenOnOff: boolean;
  packageName: string[];
}

/** Returns which notifications an Android phone forwards. */
export function getMessageSwitches({ apps }: NoticeForwarding): MessageSwitches {
  const defaults = { totalToggle: false, screenOnOff: false, packageName: [] };
  return apps ? { ...defaults, ...(JSON.parse(apps) as Partial<MessageSwitches>) } : defaults;
}

/** Whether notifications of this app reach the watch. On Android the phone selects them, on iOS the watch does. */
export function isForwarded(
  { packageName, index }: NoticeSource,
  forwarding: NoticeForwarding,
  os: Phone['os'],
) {
  if (os === 'ios') return forwarding.single[index] === 1;
  const { totalToggle, packageName: selectedPackages } = getMessageSwitches(forwarding);
  return totalToggle && selectedPackages.some((name) => name.toLowerCase() === packageName);
}
