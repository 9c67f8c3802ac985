import { base64Bytes, base64Text, utf8Bytes, utf8Text } from './bytes';

export const CommonElement = {
  _onBase64Encode: (text: string) => base64Text(utf8Bytes(text)),
  _onBase64Decode: (text: string) => utf8Text(base64Bytes(text)),
};
