/*
 * Decodes the keys from the build settings and reads the private key from its file, once, when
 * this module is first imported. If the file can't be read, the import itself fails.
 */
import './environment';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { buildSettings } from '../../src/platform/buildSettings';

function decodeBase64(base64: string): string {
  return Buffer.from(base64, 'base64').toString('utf8');
}

/** The cloud's counterparts to the keys in the app's build settings. */
export const keys = {
  id: decodeBase64(buildSettings.cloudKeyId),
  secret: decodeBase64(buildSettings.cloudKeySecret),
  activation: decodeBase64(buildSettings.activationKey),
  helpdesk: buildSettings.helpdeskKey,
  passwordPrivateKey: readFileSync(join(__dirname, 'keys/password.pem'), 'utf8'),
};
