/*
 * Decodes the Base64 constants into text once, when this module is first imported. A constant
 * whose bytes aren't valid UTF-8 makes the import itself throw, so that none of the values can be
 * used.
 */
import {
  AES_IV_STORE,
  AES_KEY_STORE,
  OtherServerAPI,
  RSA_PUBLIC_PRODUCE,
  TOKEN_ID_PRODUCE,
  TOKEN_SECRET_PRODUCE,
} from '../platform/constants';
import { CommonElement } from './ciphers/CommonElement';

export const OtherServerAPIKey = CommonElement._onBase64Decode(OtherServerAPI);
export const X_VM_TOKEN_ID = CommonElement._onBase64Decode(TOKEN_ID_PRODUCE);
export const X_VM_TOKEN_SECRET = CommonElement._onBase64Decode(TOKEN_SECRET_PRODUCE);
export const RSA_PUBLIC_KEY = CommonElement._onBase64Decode(RSA_PUBLIC_PRODUCE);
export const AES_KEY = CommonElement._onBase64Decode(AES_KEY_STORE);
export const AES_IV = CommonElement._onBase64Decode(AES_IV_STORE);
