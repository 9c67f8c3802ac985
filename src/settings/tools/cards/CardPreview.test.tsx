/*
 * Renders a card for each sport in every language and checks that no name gets a font smaller than
 * 8. Names that are too small are compared with an empty list, so a failure prints the texts
 * concerned.
 */
import { readdirSync } from 'node:fs';
import { join, parse } from 'node:path';
import { render } from '@testing-library/react';
import { SportTagType } from '../../../device/sportTypes';
import { setLanguage } from '../../../i18n/testing/setLanguage';
import { CardPreview } from './CardPreview';
import { findCard, type QuickCardCatalogueEntry } from './catalogue';

const SQUARE_SPORT_CARD = 89;
const size = { height: 80, imageSize: 17, fontSize: 10 };
const MIN_FONT_SIZE = 8;

const tables = readdirSync(join(__dirname, '../../../i18n/tables')).map((file) => parse(file).name);

it.each(['en', ...tables])('shows the names of all sports in a readable size: %s', (languageId) => {
  setLanguage(languageId);
  const card = findCard(SQUARE_SPORT_CARD) as QuickCardCatalogueEntry;
  // Drops 0, for which a card shows no sport name, and keys that aren't numbers, which become NaN.
  const sportIds = Object.keys(SportTagType).map(Number).filter(Boolean);
  const { container } = render(
    sportIds.map((sportId) => <CardPreview key={sportId} card={{ ...card, sportId }} size={size} />),
  );
  const names = [...container.querySelectorAll<HTMLElement>('[dir]')];
  // Without this check, the test would also pass if the selector found no names.
  expect(names).toHaveLength(sportIds.length);
  const smallNames = names.filter(({ style }) => Number.parseFloat(style.fontSize) < MIN_FONT_SIZE);
  expect(smallNames.map(({ textContent }) => textContent)).toEqual([]);
});
