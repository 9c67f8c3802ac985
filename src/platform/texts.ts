import { PATTERN_NUM } from './constants';

const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

export const _toUpperCaseFirst = capitalize;

/** Native ciphers fill texts up with NUL characters. */
export function _delSpecialText(text: string): string {
  return text.replaceAll('\0', '');
}

/** Thousands separators in the whole part; a fraction keeps its digits together. */
export function _onNumberWithCommas(value: number | string): string {
  const [integerPart = '', ...fractionParts] = String(value).split('.');
  let groupedDigits = integerPart;
  while (PATTERN_NUM.test(groupedDigits)) groupedDigits = groupedDigits.replace(PATTERN_NUM, '$1,$2');
  return [groupedDigits, ...fractionParts].join('.');
}

/** The text without its thousands separators; what has none comes back as it is. */
export function _onMillennialsChangeNumber<Value>(value: Value): Value | string {
  const text = String(value ?? '');
  return text.includes(',') ? text.replaceAll(',', '') : value;
}

export function _onCapitalizeWords(text: string): string {
  return text.split(' ').map(capitalize).join(' ');
}

const ALL_DAY = '24/7';

/** "HEART RATE" becomes "Heart rate", "24/7 HEART RATE" becomes "24/7 Heart rate". */
export function capitalizeFirstLetter<Text extends string | undefined | null>(text: Text): Text | string {
  if (!text) return text;
  if (text.startsWith(ALL_DAY)) return `${ALL_DAY} ${toSentenceCase(text.slice(ALL_DAY.length).trim())}`;
  return toSentenceCase(text);
}

const toSentenceCase = (text: string) => capitalize(text.toLowerCase());

/** A title in capitals as a list writes it. German nouns keep their first one, and its titles hold little else. */
export const toListTitle = (title: string, languageId: string): string =>
  languageId === 'de' ? _onCapitalizeWords(title.toLowerCase()) : capitalizeFirstLetter(title);

/** What users may call themselves. The last character is the narrow blank of some Chinese keyboards. */
export const userNameRegex = /^[\u4e00-\u9fa5A-Za-z0-9_\u2006]{1,20}$/;
