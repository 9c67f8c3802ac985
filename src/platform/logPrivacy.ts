const SECRET_NAMES = [
  String.raw`[\w-]*(?:token|password|psd|pwd|secret|signature)[\w-]*`,
  'auth|authorization|blekey|k1|X-VM-KeyId|vmKeyId',
];
const PERSONAL_NAMES = [
  'account|email|user|nickName|birthday|gender|height|weight|weightLb',
  'contactName|contactNumber|m?latitude|m?longitude',
  String.raw`female\w+|cycle\w+|period`,
];

/** A named value in JSON (also in JSON within JSON), in a form or in an address. */
const PRIVATE_VALUE = new RegExp(
  String.raw`(?<![\w-])(${[...SECRET_NAMES, ...PERSONAL_NAMES].join('|')})(\\*"?\s*[:=]\s*)` +
    String.raw`(?:(\\*")[^]*?(?:(?<!\\)\3|$)|[^\s"&,;{}[\]]+)`,
  'gi',
);

/** Reply codes have four digits: what is longer verifies or authorises somebody. */
const LONG_CODE = /(?<![\w-])(code\\*"?\s*[:=]\s*)\\*"?[\w.-]{6,}\\*"?/gi;

const TRACK = /\[\s*\{[^[\]]*latitude[^[\]]*\]/gi;

/** The text without tokens, passwords and personal values; a GPS track is left as its number of points. */
export function withoutSecrets(text: string): string {
  return text
    .replace(TRACK, (track) => `[${track.split('}').length - 1} points]`)
    .replace(PRIVATE_VALUE, '$1$2***')
    .replace(LONG_CODE, '$1***');
}
