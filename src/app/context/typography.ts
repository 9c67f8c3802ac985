import type { TextStyle } from 'react-native';
import { phone } from '../../platform/phone';

/** What lies beneath the style of every text. */
export let defaultText: TextStyle = {};

/** Gives every text the family that suits the language. */
export function typography(languageId: string): void {
  const iosFontFamily = languageId.split('-')[0] === 'zh' ? 'PingFang SC' : 'Avenir';
  defaultText = {
    fontFamily: phone.os === 'ios' ? iosFontFamily : 'noto_sans',
    includeFontPadding: false,
  };
}
