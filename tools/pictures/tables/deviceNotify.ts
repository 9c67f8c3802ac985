import { iconOnCircle } from '../glyphStyles';
import { inBothThemes, type PictureFolder } from '../picture';

/**
 * Icons of the apps whose notifications reach the watch, in the colours of their companies, and icons for the
 * notification guide.
 */
export const deviceNotify: PictureFolder = {
  folder: 'device',
  pictures: {
    icon_watch_manager_new: iconOnCircle('ms:watch-fill', 'accent'),
    icon_msg_more: iconOnCircle('ms:apps', 'secondary', { color: 'inverse' }),
    smsnew: iconOnCircle('ms:sms-fill', 'foreground', { color: 'inverse' }),
    icon_callapp: inBothThemes(iconOnCircle('ms:call-fill', '#00A3E0')),
    icon_discord: inBothThemes(iconOnCircle('si:discord', '#5865F2')),
    icon_x: inBothThemes(iconOnCircle('si:x', '#303033', { visibleSize: 15 })),
    icon_skype: inBothThemes(iconOnCircle('mdi:skype', '#0078D4')),
    icon_facebook: inBothThemes(iconOnCircle('mdi:facebook', '#0866FF')),
    icon_line: inBothThemes(iconOnCircle('si:line', '#00B900', { visibleSize: 20 })),
    icon_google_voice: inBothThemes(iconOnCircle('ms:perm_phone_msg-fill', '#0F9D58')),
    icon_imo: inBothThemes(iconOnCircle('own:imo', '#1E88E5')),
    icon_instagram: inBothThemes(iconOnCircle('si:instagram', '#E4405F')),
    icon_livetalk: inBothThemes(iconOnCircle('ms:forum-fill', '#FF7A00')),
    icon_messenger: inBothThemes(iconOnCircle('si:messenger', '#0866FF')),
    icon_snapchat: inBothThemes(iconOnCircle('si:snapchat', '#FFDD00', { color: 'black' })),
    icon_telegram: inBothThemes(iconOnCircle('mdi:send', '#26A5E4')),
    icon_truecaller: inBothThemes(iconOnCircle('ms:verified_user-fill', '#0099FF')),
    icon_whatsapp: inBothThemes(iconOnCircle('si:whatsapp', '#25D366')),
    icon_whatsapp_business: inBothThemes(iconOnCircle('own:whatsappBusiness', '#128C7E')),
    icon_gmail: inBothThemes(iconOnCircle('si:gmail', '#EA4335')),
    icon_outlook: inBothThemes(iconOnCircle('mdi:microsoft-outlook', '#0F6CBD')),
    icon_apple_health_new: inBothThemes(iconOnCircle('ms:favorite-fill', '#FFFFFF', { color: '#FF2D55' })),
    icon_device_phone_call: inBothThemes(
      iconOnCircle('ms:call-fill', '#FB471F', { size: 48, visibleSize: 24 }),
    ),
    icon_device_phone_msg: inBothThemes(
      iconOnCircle('ms:notifications-fill', '#FB471F', { size: 48, visibleSize: 24 }),
    ),
    icon_device_phone_music: inBothThemes(
      iconOnCircle('ms:music_note-fill', '#FB471F', { size: 48, visibleSize: 24 }),
    ),
  },
};
