/** Words too long for a card, and where they may break: neither browsers nor iPhones know it. */
const HYPHENATED_WORDS = [
  'ALLENA-MENTO',
  'ANTRENA-MENTULUI',
  'CHARGE-MENT',
  'ENTRAÎNE-MENT',
  'ENTRENA-MIENTO',
  'PAGSA-SANAY',
  'PULS-SCHLAG',
  'TRAININGS-BELASTUNG',
  'TRENIN-GOWE',
  'TRÉNIN-GOVÁ',
  'TRÉNIN-KOVÁ',
  'НАТОВАР-ВАНЕ',
  'ТРЕНИРО-ВОЧНАЯ',
  'ТРЕНИРО-ВЪЧНО',
];

const SOFT_HYPHEN = '\u00AD';

/** The title as it is drawn: a long word ends its line with a hyphen. */
export const addSoftHyphens = (title: string): string =>
  HYPHENATED_WORDS.reduce(
    (text, word) => text.replace(word.replace('-', ''), word.replace('-', SOFT_HYPHEN)),
    title,
  );
