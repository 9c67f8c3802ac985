import { disc } from '../looks';
import { inBothThemes, type PictureFolder } from '../picture';

/** The apps whose notifications reach the watch, in their firms' colours, and the notification guide. */
export const deviceNotify: PictureFolder = {
  folder: 'device',
  pictures: {
    icon_watch_manager_new: disc('ms:watch-fill', 'accent'),
    icon_msg_more: disc('ms:apps', 'soft', { colour: 'inverse' }),
    smsnew: disc('ms:sms-fill', 'ink', { colour: 'inverse' }),
    icon_callapp: inBothThemes(disc('ms:call-fill', '#00A3E0')),
    icon_discord: inBothThemes(disc('si:discord', '#5865F2')),
    icon_x: inBothThemes(disc('si:x', '#303033', { fit: 15 })),
    icon_skype: inBothThemes(disc('mdi:skype', '#0078D4')),
    icon_facebook: inBothThemes(disc('mdi:facebook', '#0866FF')),
    icon_line: inBothThemes(disc('si:line', '#00B900', { fit: 20 })),
    icon_google_voice: inBothThemes(disc('ms:perm_phone_msg-fill', '#0F9D58')),
    icon_imo: inBothThemes(disc('own:imo', '#1E88E5')),
    icon_instagram: inBothThemes(disc('si:instagram', '#E4405F')),
    icon_livetalk: inBothThemes(disc('ms:forum-fill', '#FF7A00')),
    icon_messenger: inBothThemes(disc('si:messenger', '#0866FF')),
    icon_snapchat: inBothThemes(disc('si:snapchat', '#FFDD00', { colour: 'black' })),
    icon_telegram: inBothThemes(disc('mdi:send', '#26A5E4')),
    icon_truecaller: inBothThemes(disc('ms:verified_user-fill', '#0099FF')),
    icon_whatsapp: inBothThemes(disc('si:whatsapp', '#25D366')),
    icon_whatsapp_business: inBothThemes(disc('own:whatsappBusiness', '#128C7E')),
    icon_gmail: inBothThemes(disc('si:gmail', '#EA4335')),
    icon_outlook: inBothThemes(disc('mdi:microsoft-outlook', '#0F6CBD')),
    icon_apple_health_new: inBothThemes(disc('ms:favorite-fill', '#FFFFFF', { colour: '#FF2D55' })),
    icon_device_phone_call: inBothThemes(disc('ms:call-fill', '#FB471F', { size: 48, fit: 24 })),
    icon_device_phone_msg: inBothThemes(disc('ms:notifications-fill', '#FB471F', { size: 48, fit: 24 })),
    icon_device_phone_music: inBothThemes(disc('ms:music_note-fill', '#FB471F', { size: 48, fit: 24 })),
  },
};
