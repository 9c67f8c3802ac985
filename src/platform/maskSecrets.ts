const SECRET_FIELD_PATTERN = /token|password|psd|pwd|secret|signature|^(female|cycle)./;
const PRIVATE_FIELDS = new Set(
  `auth authorization blekey k1 x-vm-keyid vmkeyid
  account email user nickname birthday gender height weight weightlb
  contactname contactnumber latitude longitude mlatitude mlongitude period
  step steps stepvalue heat calories kcalvalue stravacode`.split(/\s+/),
);

function isPrivateField(fieldName: string): boolean {
  return PRIVATE_FIELDS.has(fieldName) || SECRET_FIELD_PATTERN.test(fieldName);
}

/**
 * Matches the name of a field and the characters up to its value, in JSON, in JSON within JSON, in a form or in a URL.
 */
const FIELD_NAME_PATTERN = /(?<![\w-])([\w-]+)\\*"?\s*[:=]\s*/g;
const VALUE_PATTERN = /(\\*").*?(?:(?<!\\)\1|$)|[^\s"&,;{}[\]]+/sy;
/** Matches codes with at least six characters, such as verification codes. Response codes have only four digits. */
const LONG_CODE_PATTERN = /\\*"?[\w.-]{6,}\\*"?/y;

const RECORD_LIST_PATTERN = /\[\s*\{[^[\]]*\]/g;

function maskTracks(text: string): string {
  return text.replace(RECORD_LIST_PATTERN, (records) =>
    /latitude/i.test(records) ? `[${records.split('}').length - 1} points]` : records,
  );
}

/** Returns the end of the private value that starts here, or `valueStart` if the value isn't private. */
function findPrivateValueEnd(text: string, fieldName: string, valueStart: number): number {
  const valuePattern = isPrivateField(fieldName)
    ? VALUE_PATTERN
    : fieldName === 'code'
      ? LONG_CODE_PATTERN
      : undefined;
  if (!valuePattern) return valueStart;
  valuePattern.lastIndex = valueStart;
  return valuePattern.test(text) ? valuePattern.lastIndex : valueStart;
}

/**
 * Returns the line without tokens, passwords and personal values. A GPS track is replaced by the number of its points.
 * Each character is checked only once, because lines can be very long.
 */
export function maskSecrets(line: string): string {
  const text = maskTracks(line);
  let maskedText = '';
  let copiedLength = 0;
  FIELD_NAME_PATTERN.lastIndex = 0;
  for (let match = FIELD_NAME_PATTERN.exec(text); match; match = FIELD_NAME_PATTERN.exec(text)) {
    const valueStart = FIELD_NAME_PATTERN.lastIndex;
    const valueEnd = findPrivateValueEnd(text, (match[1] ?? '').toLowerCase(), valueStart);
    if (valueEnd === valueStart) continue;
    maskedText += `${text.slice(copiedLength, valueStart)}***`;
    copiedLength = valueEnd;
    FIELD_NAME_PATTERN.lastIndex = valueEnd;
  }
  return maskedText + text.slice(copiedLength);
}
