import { NoticeNames } from '../../src/device/enumerations';
import type { Phone } from '../../src/platform/PhoneApi';
import type { Forwarding } from '../watch/settings';

export interface NoticeSource {
  name: string;
  /** By which an Android phone knows it, and the number that iOS and the watch agreed on. */
  packageName: string;
  index: number;
}

/** The number of all that have none of their own. */
const OTHERS = 255;

const source = (name: string, packageName: string, index = OTHERS) => ({ name, packageName, index });

/** Who can send a notice to a watch. */
export const NOTICE_SOURCES: readonly NoticeSource[] = [
  source('Text messages', NoticeNames.sms, 0),
  source('QIV Watch', NoticeNames.watchmanager, 7),
  source('WhatsApp', NoticeNames.whatsapp, 8),
  source('Snapchat', NoticeNames.snapchat, 9),
  source('WhatsApp Business', NoticeNames.whatsapp_business, 10),
  source('Truecaller', NoticeNames.truecaller, 11),
  source('Telegram', NoticeNames.telegram, 12),
  source('Messenger', NoticeNames.messenger, 13),
  source('imo', NoticeNames.imo, 14),
  source('Callapp', NoticeNames.callapp, 15),
  source('Livetalk', NoticeNames.livetalk, 16),
  source('Facebook', NoticeNames.facebook, 17),
  source('Instagram', NoticeNames.instagram, 18),
  source('Line', NoticeNames.line, 20),
  source('Discord', NoticeNames.discord, 21),
  source('Google Voice', NoticeNames.google_voice, 22),
  source('Gmail', NoticeNames.google_mail, 27),
  source('Outlook', NoticeNames.outlook, 29),
  source('Apple Health', 'com.example.health', 41),
  source('TikTok', NoticeNames.tictok),
  source('X', NoticeNames.x),
  source('Skype', NoticeNames.skype),
  source('Trains', 'com.example.trains'),
  source('Recipes', 'com.example.recipes'),
];

interface MessageSwitches {
  totalToggle: boolean;
  /** Only while the phone is locked. */
  screenOnOff: boolean;
  packageName: string[];
}

/** What an Android phone hands on. */
export function messageSwitches({ apps }: Forwarding): MessageSwitches {
  const nothing = { totalToggle: false, screenOnOff: false, packageName: [] };
  return apps ? { ...nothing, ...(JSON.parse(apps) as Partial<MessageSwitches>) } : nothing;
}

/** An Android phone picks the notices that a watch gets; on iOS the watch picks them. */
export function isForwarded({ packageName, index }: NoticeSource, to: Forwarding, kind: Phone['kind']) {
  if (kind === 'ios') return to.single[index] === 1;
  const { totalToggle, packageName: names } = messageSwitches(to);
  return totalToggle && names.some((name) => name.toLowerCase() === packageName);
}
