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

const createNoticeSource = (name: string, packageName: string, index = OTHER_APPS_INDEX) => ({
  name,
  packageName,
  index,
});

/** The apps whose notifications can be forwarded to a watch. */
export const NOTICE_SOURCES: readonly NoticeSource[] = [
  createNoticeSource('Text messages', NoticeNames.sms, 0),
  createNoticeSource('QIV Watch', NoticeNames.watchmanager, 7),
  createNoticeSource('WhatsApp', NoticeNames.whatsapp, 8),
  createNoticeSource('Snapchat', NoticeNames.snapchat, 9),
  createNoticeSource('WhatsApp Business', NoticeNames.whatsapp_business, 10),
  createNoticeSource('Truecaller', NoticeNames.truecaller, 11),
  createNoticeSource('Telegram', NoticeNames.telegram, 12),
  createNoticeSource('Messenger', NoticeNames.messenger, 13),
  createNoticeSource('imo', NoticeNames.imo, 14),
  createNoticeSource('Callapp', NoticeNames.callapp, 15),
  createNoticeSource('Livetalk', NoticeNames.livetalk, 16),
  createNoticeSource('Facebook', NoticeNames.facebook, 17),
  createNoticeSource('Instagram', NoticeNames.instagram, 18),
  createNoticeSource('Line', NoticeNames.line, 20),
  createNoticeSource('Discord', NoticeNames.discord, 21),
  createNoticeSource('Google Voice', NoticeNames.google_voice, 22),
  createNoticeSource('Gmail', NoticeNames.google_mail, 27),
  createNoticeSource('Outlook', NoticeNames.outlook, 29),
  createNoticeSource('Apple Health', 'com.example.health', 41),
  createNoticeSource('TikTok', NoticeNames.tictok),
  createNoticeSource('X', NoticeNames.x),
  createNoticeSource('Skype', NoticeNames.skype),
  createNoticeSource('Trains', 'com.example.trains'),
  createNoticeSource('Recipes', 'com.example.recipes'),
];

interface MessageSwitches {
  totalToggle: boolean;
  /** Whether to forward notifications only while the phone is locked. */
  screenOnOff: boolean;
  packageName: string[];
}

/** Returns which notifications an Android phone forwards. */
export function parseMessageSwitches({ apps }: NoticeForwarding): MessageSwitches {
  const defaults = { totalToggle: false, screenOnOff: false, packageName: [] };
  return apps ? { ...defaults, ...(JSON.parse(apps) as Partial<MessageSwitches>) } : defaults;
}

/** Whether notifications of this app reach the watch. On Android the phone selects them, on iOS the watch does. */
export function isForwardingEnabled(
  { packageName, index }: NoticeSource,
  forwarding: NoticeForwarding,
  os: Phone['os'],
) {
  if (os === 'ios') return forwarding.single[index] === 1;
  const { totalToggle, packageName: selectedPackages } = parseMessageSwitches(forwarding);
  return totalToggle && selectedPackages.some((name) => name.toLowerCase() === packageName);
}
