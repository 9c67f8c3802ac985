/*
 * Gives each notification source an icon key and a title in the user's language. An entry in the
 * table holds either a fixed name or a translation key, and `getSourceTitle` turns either one into
 * text. The name for `watchmanager` is chosen once, when the module loads. The type of the keys
 * comes from the table itself, so callers can only ask for sources that have an entry.
 */
import type { ThemeImageKey } from '../../app/theme/imageTheme';
import { Strings } from '../../i18n/lookup';
import type { TranslationKey } from '../../i18n/registers';
import { phone } from '../../platform/phone';
import { capitalizeFirstLetter } from '../../platform/texts';

interface NoticeSource {
  /** A name that is the same in all languages. Otherwise, `title` is the key of its translation. */
  name?: string;
  title?: TranslationKey;
  icon: ThemeImageKey;
}

/** Notification sources with their names and icons, for Android and iOS. */
export const noticeSources = {
  watchmanager: { name: phone.os === 'android' ? 'QIV WATCH' : 'QIV Watch', icon: 'deviceNotifyWatchIcon' },
  sms: { title: 'short_msg', icon: 'deviceNotifySMSIcon' },
  whatsapp: { title: 'whatsApp_msg', icon: 'deviceNotifyWhatsAppIcon' },
  snapchat: { title: 'snapChat_msg', icon: 'deviceNotifySnapchatIcon' },
  whatsapp_business: { title: 'whatsApp_business_msg', icon: 'deviceNotifyWhatsappBusinessIcon' },
  truecaller: { title: 'truecaller_msg', icon: 'deviceNotifyTruecallerIcon' },
  google_mail: { name: 'Gmail', icon: 'deviceNotifyGmailIcon' },
  outlook: { name: 'Outlook', icon: 'deviceNotifyOutlookIcon' },
  telegram: { title: 'telegram_msg', icon: 'deviceNotifyTelegramIcon' },
  messenger: { title: 'messenger_msg', icon: 'deviceNotifyMessengerIcon' },
  imo: { title: 'imo_msg', icon: 'deviceNotifyImoIcon' },
  callapp: { title: 'callapp_msg', icon: 'deviceNotifyCallappIcon' },
  livetalk: { title: 'livetalk_msg', icon: 'deviceNotifyLivetalkIcon' },
  facebook: { title: 'facebook_msg', icon: 'deviceNotifyFacebookIcon' },
  instagram: { title: 'instagram_msg', icon: 'deviceNotifyInstagramIcon' },
  line: { title: 'line_msg', icon: 'deviceNotifyLineIcon' },
  discord: { title: 'discord_msg', icon: 'deviceNotifyDiscordIcon' },
  google_voice: { title: 'google_voice_msg', icon: 'deviceNotifyGoogleVoiceIcon' },
  x: { name: 'X', icon: 'deviceNotifyXIcon' },
  skype: { name: 'Skype', icon: 'deviceNotifySkypeIcon' },
  apple_health: { title: 'sync_apple_health', icon: 'deviceNotifyAppleHealthIcon' },
  other: { title: 'other_msg', icon: 'deviceNotifySMSIcon' },
} satisfies Record<string, NoticeSource>;

/**
 * `satisfies` checks the entries but keeps their exact keys. With a `Record<string, NoticeSource>`
 * annotation on the table, this would be no more than `string`.
 */
export type NoticeSourceName = keyof typeof noticeSources;

export function getSourceTitle(source: NoticeSourceName): string {
  // The type is widened to `NoticeSource` because an entry's own type has only the properties that
  // it sets.
  const { name, title }: NoticeSource = noticeSources[source];
  if (name) return name;
  // An entry with neither property passes the type check and gets an empty title.
  const text = title ? Strings(title) : '';
  // Only this translation gets a capital letter, as in the row "Sms".
  return source === 'sms' ? capitalizeFirstLetter(text) : text;
}
