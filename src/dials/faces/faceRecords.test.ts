/*
 * Tests how cloud records are checked and converted to watch faces, how IDs are compared, how a
 * language is chosen, and how image URLs are encoded. The functions are called directly with small
 * records, without a cloud or a screen.
 */
import { getSystemLanguage } from '../../app/context/language';
import { currentTheme } from '../../app/context/theme';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { phone } from '../../platform/phone';
import { isSameFace } from './DialItem';
import { getFaceLanguage, getValidRecords, toInstalledFace, toStoreFace } from './faceRecords';
import { ImageUtils } from './ImageUtils';

const testDynamics = { language: getSystemLanguage(), theme: currentTheme };

it('recognizes the custom watch face, and shows missing values as empty', () => {
  // The `customIndex` of 999 takes precedence over the ID 55, which remains only as `serverId`. A
  // size of 0 counts as missing, but 0 downloads are shown as "0".
  const record = { id: 55, customIndex: 999, image: 'http://cloud/55', size: 0, downloads: 0 } as FaceRecord;
  expect(toStoreFace(record, '888612945', testDynamics)).toMatchObject({
    id: '-1',
    serverId: '55',
    dialName: 'Custom',
    size: '',
    downloads: '0',
    fileUrl: '',
  });
});

it('ignores invalid records', () => {
  const createRecord = (overrides: object = {}) => ({
    id: 1,
    name: 'Dawn',
    image: 'http://cloud/1',
    ...overrides,
  });
  const info = { region: 'en-US', name: 'Dawn', style: 'Nature' };
  // The record with nothing but an ID is valid too, because all other fields may be undefined.
  const validRecords = [createRecord(), createRecord({ id: 2, dialInfos: [info] }), { id: 3 }];
  // Each entry breaks one rule: no object, no ID, a field that is neither text nor number, or a
  // bad `dialInfos`.
  const invalidRecords = [
    null,
    'face',
    { name: 'Nobody' },
    createRecord({ name: { en: 'Dawn' } }),
    createRecord({ image: ['a', 'b'] }),
    createRecord({ dialInfos: 'none' }),
    createRecord({ dialInfos: [null] }),
    createRecord({ dialInfos: [{ ...info, name: {} }] }),
  ];
  expect(getValidRecords({ list: [...invalidRecords, ...validRecords] as never })).toEqual(validRecords);
});

it.each([
  ['12', 12, true],
  ['012', 12, true],
  ['', 0, false],
  ['', '', true],
  ['12', '-1', false],
])('compares the IDs %o and %o: %o', (first, second, isSame) => {
  // Texts are compared first, then numbers, so "012" equals 12. An empty ID would become 0 as a
  // number, so it only equals another empty one.
  expect(isSameFace(first, second)).toBe(isSame);
});

it.each([
  ['de', 'Morgen'],
  ['en', 'Dawn'],
  ['zh-HK', '曙光'],
  ['fr', 'Alba'],
])('shows a watch face in "%s" as "%s"', (languageId, name) => {
  // The order matters: "fr" has no match and gets the first entry, "it". "en" and "zh-HK" find
  // theirs by the part before the hyphen.
  const names = { it: 'Alba', 'en-US': 'Dawn', de: 'Morgen', 'zh-CN': '曙光' };
  const dialInfos = Object.entries(names).map(([region, name]) => ({ region, name, style: '' }));
  expect(toInstalledFace({ id: 7, dialInfos } as FaceRecord, languageId).dialName).toBe(name);
});

it('requests Chinese names only if the language is Chinese', () => {
  expect(['zh-HK', 'zh-CN', 'fr', 'en'].map(getFaceLanguage)).toEqual(['zh-CN', 'zh-CN', 'en-US', 'en-US']);
});

it.each([
  ['http://x/a b%2Bc.png', 'http://x/a%20b%2Bc.png'],
  ['http://x/%2b%20', 'http://x/%252b%2520'],
  ['', ''],
  [7, 7],
])('encodes the URL %o on iOS only', (url, encodedUrl) => {
  expect(ImageUtils._dealWithImageUrl(url)).toBe(url);
  const osMock = jest.replaceProperty(phone, 'os', 'ios');
  // Only an uppercase "%2B" is kept. In "%2b" the percent sign itself is encoded, which gives
  // "%252b".
  expect(ImageUtils._dealWithImageUrl(url)).toBe(encodedUrl);
  osMock.restore();
});
