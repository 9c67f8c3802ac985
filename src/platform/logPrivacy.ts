const SECRET_NAME = /token|password|psd|pwd|secret|signature|^(female|cycle)./;
const PRIVATE_NAMES = new Set(
  `auth authorization blekey k1 x-vm-keyid vmkeyid
  account email user nickname birthday gender height weight weightlb
  contactname contactnumber latitude longitude mlatitude mlongitude period
  step steps stepvalue heat calories kcalvalue stravacode`.split(/\s+/),
);

function isPrivate(name: string): boolean {
  return PRIVATE_NAMES.has(name) || SECRET_NAME.test(name);
}

/** A name and what leads to its value: in JSON (also in JSON within JSON), in a form or in an address. */
const NAME = /(?<![\w-])([\w-]+)\\*"?\s*[:=]\s*/g;
const VALUE = /(\\*").*?(?:(?<!\\)\1|$)|[^\s"&,;{}[\]]+/sy;
/** Reply codes have four digits: what is longer verifies or authorises somebody. */
const LONG_CODE = /\\*"?[\w.-]{6,}\\*"?/y;

const FLAT_RECORDS = /\[\s*\{[^[\]]*\]/g;

function withoutTracks(text: string): string {
  return text.replace(FLAT_RECORDS, (records) =>
    /latitude/i.test(records) ? `[${records.split('}').length - 1} points]` : records,
  );
}

/** Where the private value ends that begins here; the beginning itself when it is none. */
function endOfPrivateValue(text: string, name: string, start: number): number {
  const value = isPrivate(name) ? VALUE : name === 'code' ? LONG_CODE : undefined;
  if (!value) return start;
  value.lastIndex = start;
  return value.test(text) ? value.lastIndex : start;
}

/**
 * The text without tokens, passwords and personal values; a GPS track is left as its number of points. Lines can be
 * long, so nothing is looked at more than once.
 */
export function withoutSecrets(line: string): string {
  const text = withoutTracks(line);
  let masked = '';
  let copied = 0;
  NAME.lastIndex = 0;
  for (let found = NAME.exec(text); found; found = NAME.exec(text)) {
    const start = NAME.lastIndex;
    const end = endOfPrivateValue(text, (found[1] ?? '').toLowerCase(), start);
    if (end === start) continue;
    masked += `${text.slice(copied, start)}***`;
    copied = end;
    NAME.lastIndex = end;
  }
  return masked + text.slice(copied);
}
