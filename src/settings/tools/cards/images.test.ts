/*
 * Checks the image files behind the cards and sports: that none is used twice, that their shape
 * fits the card, and that a sport leads to the right file.
 */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ImageSourcePropType as Picture } from 'react-native';
import { Strings } from '../../../i18n/lookup';
import * as cardImages from './cardImages';
import { createCatalogue, type QuickCardCatalogueEntry } from './catalogue';
import { QuickCardType, QuickCardUtil } from './QuickCardUtil';
import { sportImages } from './sportImages';

/**
 * In tests an image is an object with the path of its file, which the public type doesn't show.
 */
const getFilePath = (image: Picture) => (image as unknown as { testUri: string }).testUri;
const readImage = (image: Picture) => readFileSync(join(__dirname, '..', getFilePath(image)));

it.each([
  ['cards', Object.values(cardImages), 96],
  ['sports', Object.values(sportImages), 103],
])('all %s have different images', (_, images, count) => {
  // Hashing the content also finds equal files with different names, which comparing paths would
  // miss.
  const hashes = images.map((image) => createHash('sha1').update(readImage(image)).digest('hex'));
  expect(new Set(hashes).size).toBe(count);
});

it('each card has its own image, and only wide cards have a wide one', () => {
  const cards = createCatalogue(Strings).flatMap(({ data }) => data);
  expect(new Set(cards.map(({ image }) => image)).size).toBe(cards.length);
  const hasWideImage = ({ image }: QuickCardCatalogueEntry) => {
    // The header of a PNG file contains the width and the height.
    const file = readImage(image);
    // The width follows 8 bytes of signature and 8 bytes of chunk length and type, hence offset
    // 16.
    return file.readUInt32BE(16) === 2 * file.readUInt32BE(20);
  };
  expect(cards.filter(hasWideImage)).toEqual(cards.filter(({ type }) => type === QuickCardType.rectangle));
});

// The last three rows expect the same fallback image.
it.each([
  ['outdoor_running', '2_outdoor_run.png'],
  ['athletics', '39_qc_track-field.png'],
  ['belly_dance', '54_qc_ballet.png'],
  ['skateboard', '88_qc_roller_skating.png'],
  ['hunt', '1_qc_outdoor_walk.png'],
  ['all', '1_qc_outdoor_walk.png'],
  ['', '1_qc_outdoor_walk.png'],
])('the card for %j shows %s', (sport, file) => {
  expect(getFilePath(QuickCardUtil._onChangeSportTypeImage(sport))).toContain(`/${file}`);
});
