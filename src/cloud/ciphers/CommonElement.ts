/*
 * Converts text to and from Base64; decoding throws on invalid UTF-8.
 */
import { decodeBase64, decodeUtf8, encodeBase64, encodeUtf8 } from './bytes';

export const CommonElement = {
  _onBase64Encode: (text: string) => encodeBase64(encodeUtf8(text)),
  _onBase64Decode: (text: string) => decodeUtf8(decodeBase64(text)),
};
