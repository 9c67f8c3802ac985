/*
 * Decodes each key from Base64 and checks its length and characters. The patterns cover the whole
 * text, so a missing character or a line break at the end also fails.
 */
import {
  AES_IV_STORE,
  AES_KEY_STORE,
  OtherServerAPI,
  RSA_PUBLIC_PRODUCE,
  TOKEN_ID_PRODUCE,
  TOKEN_SECRET_PRODUCE,
} from './constants';
import { RSA_PUBLIC_TEST } from './otherClouds';

it.each([
  ['cloud key id', TOKEN_ID_PRODUCE, /^[0-9a-f]{32}$/],
  ['cloud key secret', TOKEN_SECRET_PRODUCE, /^[0-9a-z]{32}$/],
  ['activation key', OtherServerAPI, /^[0-9a-zA-Z]{32}$/],
  ['account key', AES_KEY_STORE, /^[ -~]{16}$/],
  ['account vector', AES_IV_STORE, /^[ -~]{16}$/],
  ['password key', RSA_PUBLIC_PRODUCE, /^[\w-]{216}$/],
  ["test cloud's password key", RSA_PUBLIC_TEST, /^[\w-]{216}$/],
])('the %s has the format that the cloud expects', (_, encodedKey, expectedPattern) => {
  expect(Buffer.from(encodedKey, 'base64').toString()).toMatch(expectedPattern);
});
