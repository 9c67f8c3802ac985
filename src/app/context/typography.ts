import type { TextStyle } from 'react-native';
import { phone } from '../../platform/phone';

/** Default style of every text. A text's own style overrides it. */
export let defaultText: TextStyle = {};

/** Sets the default font for texts in this language. */
export function typography(languageId: string): void {
  const iosFontFamily = languageId.split('-')[0] === 'zh' ? 'PingFang SC' : 'Avenir';
  defaultText = {
    fontFamily: phone.os === 'ios' ? iosFontFamily : 'noto_sans',
    includeFontPadding: false,
  };
}
