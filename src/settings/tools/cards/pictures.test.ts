/*
 * Checks that card and sport pictures differ in content, and that a sport name leads to the
 * expected file.
 */
import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { ImageSourcePropType as Picture } from 'react-native';
import * as cardPictures from './cardPictures';
import { QuickCardUtil } from './QuickCardUtil';
import { sportPictures } from './sportPictures';

/**
 * Reads the path that a picture object carries in tests, hidden by its public type.
 */
const fileOf = (picture: Picture) => (picture as unknown as { testUri: string }).testUri;

it.each([
  ['cards', Object.values(cardPictures), 96],
  ['sports', Object.values(sportPictures), 103],
])('no two %s look alike', (_, pictures, count) => {
  const looks = pictures.map((picture) =>
    createHash('sha1')
      .update(readFileSync(join(__dirname, '..', fileOf(picture))))
      .digest('hex'),
  );
  // Two equal files would share a hash and make the set smaller than the count, which also fails
  // if a picture is added or removed.
  expect(new Set(looks).size).toBe(count);
});

it.each([
  ['outdoor_running', '2_outdoor_run.png'],
  ['athletics', '39_qc_track-field.png'],
  ['belly_dance', '54_qc_ballet.png'],
  ['skateboard', '88_qc_roller_skating.png'],
  ['hunt', '1_qc_outdoor_walk.png'],
  ['all', '1_qc_outdoor_walk.png'],
  ['', '1_qc_outdoor_walk.png'],
])('the card of %j shows %s', (sport, file) => {
  expect(fileOf(QuickCardUtil._onChangeSportTypeImage(sport))).toContain(`/${file}`);
});
