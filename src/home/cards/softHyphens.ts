/**
 * Words that are too long for a card, with a hyphen where they can break. Neither browsers nor iPhones hyphenate them.
 */
const HYPHENATED_WORDS = [
  'ALLENA-MENTO',
  'ANTRENA-MENTULUI',
  'ENTRAÎNE-MENT',
  'ENTRENA-MIENTO',
  'PAGSA-SANAY',
  'TRAININGS-BELASTUNG',
  'TRENIN-GOWE',
  'TRÉNIN-GOVÁ',
  'TRÉNIN-KOVÁ',
  'НАТОВАР-ВАНЕ',
  'ТРЕНИРО-ВОЧНАЯ',
  'ТРЕНИРО-ВЪЧНО',
];

const SOFT_HYPHEN = '\u00AD';

/** Adds soft hyphens to long words. They are only visible at the end of a line. */
export const addSoftHyphens = (title: string): string =>
  HYPHENATED_WORDS.reduce(
    (text, word) => text.replace(word.replace('-', ''), word.replace('-', SOFT_HYPHEN)),
    title,
  );
