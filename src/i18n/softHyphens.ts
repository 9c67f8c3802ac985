/**
 * Words that are too long for some places, with a hyphen where they can break. Neither browsers nor iPhones hyphenate
 * words themselves. To hyphenate another word, add it here in lower case.
 */
const HYPHENATED_WORDS = [
  // German
  'beach-volleyball',
  'benutzer-definiert',
  'beweglichkeits-übungen',
  'blutsauerstoff-überwachung',
  'bogen-schießen',
  'durchschnitts-geschwindigkeit',
  'eisprung-benachrichtigung',
  'erinnerungs-intervall',
  'fallschirm-springen',
  'herzfrequenz-überwachung',
  'kraft-training',
  'perioden-benachrichtigung',
  'puls-schlag',
  'rollschuh-laufen',
  'ruhe-herzfrequenz',
  'trainings-belastung',
  // Other languages
  'allena-mento',
  'antrena-mente',
  'antrena-mentului',
  'entraîne-ment',
  'entraîne-ments',
  'entrena-miento',
  'entrena-mientos',
  'pagsa-sanay',
  'percen-tagens',
  'percen-tuale',
  'personali-zado',
  'personaliz-zato',
  'porcen-tajes',
  'pro-portion',
  'skate-boarding',
  'snow-boarding',
  'trenin-gowe',
  'trénin-gová',
  'trénin-ková',
  'натовар-ване',
  'продължи-телност',
  'трениро-вочная',
  'трениро-въчно',
];

const SOFT_HYPHEN = '\u00AD';
const LONG_WORDS = /[^\s\d.,:;/'’()-]{10,}/g;

const capitalize = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);

const hyphenatedWords = new Map(
  HYPHENATED_WORDS.flatMap((word) => [word, capitalize(word), word.toUpperCase()]).map((word) => [
    word.replaceAll('-', ''),
    word.replaceAll('-', SOFT_HYPHEN),
  ]),
);

/** Adds soft hyphens to long words. They are only visible at the end of a line. */
export const addSoftHyphens = (text: string): string =>
  text.replace(LONG_WORDS, (word) => hyphenatedWords.get(word) ?? word);
