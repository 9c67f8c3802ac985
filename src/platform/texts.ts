import { PATTERN_NUM } from './constants';

const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** Capitalizes the first letter. */
export const _toUpperCaseFirst = capitalize;

/** Removes the NUL characters that native encryption modules add to texts. */
export function _delSpecialText(text: string): string {
  return text.replaceAll('\0', '');
}

/** Adds thousands separators to the part before the decimal point. */
export function _onNumberWithCommas(value: number | string): string {
  const [integerPart = '', ...fractionParts] = String(value).split('.');
  let groupedDigits = integerPart;
  while (PATTERN_NUM.test(groupedDigits)) groupedDigits = groupedDigits.replace(PATTERN_NUM, '$1,$2');
  return [groupedDigits, ...fractionParts].join('.');
}

/** Removes thousands separators. A value without any is returned unchanged. */
export function _onMillennialsChangeNumber<Value>(value: Value): Value | string {
  const text = String(value ?? '');
  return text.includes(',') ? text.replaceAll(',', '') : value;
}

/** Capitalizes the first letter of each word. */
export function _onCapitalizeWords(text: string): string {
  return text.split(' ').map(capitalize).join(' ');
}

const ALL_DAY = '24/7';

/**
 * Changes a text in capitals to sentence case: "HEART RATE" becomes "Heart rate", and "24/7 HEART RATE" becomes "24/7
 * Heart rate".
 */
export function capitalizeFirstLetter<Text extends string | undefined | null>(text: Text): Text | string {
  if (!text) return text;
  if (text.startsWith(ALL_DAY)) return `${ALL_DAY} ${toSentenceCase(text.slice(ALL_DAY.length).trim())}`;
  return toSentenceCase(text);
}

const toSentenceCase = (text: string) => capitalize(text.toLowerCase());

/**
 * Changes a title in capitals to the form used in lists. In German, each word starts with a capital, because most words
 * in titles are nouns.
 */
export const toListTitle = (title: string, languageId: string): string =>
  languageId === 'de' ? _onCapitalizeWords(title.toLowerCase()) : capitalizeFirstLetter(title);

/** The characters allowed in user names. The last one is a narrow space that some Chinese keyboards insert. */
export const userNameRegex = /^[\u4e00-\u9fa5A-Za-z0-9_\u2006]{1,20}$/;

/**
 * The characters allowed while the user is typing a name. Chinese and Japanese keyboards first insert phonetic letters,
 * and replace them when the user selects the finished word: Zhuyin letters and tone marks, kana and full-width letters,
 * or Pinyin with apostrophes. Check the finished name with `userNameRegex`.
 */
export const userNameInputRegex =
  /^[\u4e00-\u9fa5\w\u2006\p{Script=Bopomofo}ˇˉˊˋ˙\p{Script=Hiragana}\p{Script=Katakana}ー０-９Ａ-Ｚａ-ｚ＿'’]{1,20}$/u;
