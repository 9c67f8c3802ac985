/*
 * Runs the catalogue update against a replaced HTTP adapter and the app's own storage functions.
 * Each test sets the cloud's response, starts an update and then compares the stored catalogue,
 * the callback that ran or the number of requests. The counter and the stored catalogue are
 * shared, so both are reset before each test.
 */
import { StorageUtils } from '../platform/StorageUtils';
import { httpClient } from './http/client';
import { Product_Info, ProductInfoManager } from './ProductInfoManager';
import { findProduct, loadCatalogue, saveCatalogue } from './productCatalogue';

const watch = { pid: 2195045234, icon: 'i', type: 'WATCH_BAND', name: 'Часы Kesto' };
/**
 * The null entry checks that a search passes over gaps in the list.
 */
const stored = { categories: [1], productions: [null, watch], scenes: [2], updateTime: 'old' };

let requests = 0;

/** Sets the response to all requests. Without one, the cloud can't be reached. */
function setCloudResponse(response?: object): void {
  httpClient.defaults.adapter = async (config) => {
    requests += 1;
    if (!response) throw new Error('Network Error');
    return { config, data: JSON.stringify(response), status: 200, statusText: '', headers: {} };
  };
}

const checkCatalogue = () =>
  new Promise<unknown[]>((resolve) => {
    // The promise of the method itself says nothing about the outcome, so the callbacks settle
    // this one.
    void ProductInfoManager._checkLocalProductInfoData(
      () => resolve(['done']),
      (code) => resolve(['failed', code]),
    );
  });

beforeEach(() => {
  requests = 0;
  StorageUtils.getInstance()._remove(Product_Info);
});

test('saves the first catalogue completely, and encrypted', async () => {
  setCloudResponse({ code: 2000, data: stored });
  expect(await checkCatalogue()).toEqual(['done']);
  expect(await loadCatalogue()).toEqual(stored);
  expect(await findProduct('2195045234')).toEqual(watch);
  const record = await new Promise((resolve, reject) =>
    StorageUtils.getInstance()._load(Product_Info, resolve, reject),
  );
  expect(record).toEqual(expect.not.stringContaining('Kesto'));
});

test('requests the catalogue to find a product only if none is stored', async () => {
  setCloudResponse({ code: 2000, data: stored });
  for (const _ of [1, 2]) expect(await ProductInfoManager._findProduct('2195045234')).toEqual(watch);
  expect(requests).toBe(1);
});

test('keeps the stored values for empty parts of a new catalogue', async () => {
  await saveCatalogue(JSON.stringify(stored));
  // An empty list or object is two characters long as JSON, which counts as empty, so
  // `productions` and `scenes` stay as stored. The missing `updateTime` isn't taken from the old
  // catalogue.
  setCloudResponse({ code: 2000, data: { categories: [3], productions: [], scenes: {} } });
  expect(await checkCatalogue()).toEqual(['done']);
  expect(await loadCatalogue()).toEqual({ categories: [3], productions: stored.productions, scenes: [2] });
});

test('replaces a catalogue that was encrypted by another build', async () => {
  // Stands for a record that can't be decrypted. It has to count as no catalogue: if loading
  // failed instead, neither callback would run.
  await StorageUtils.getInstance()._sava3(Product_Info, 'AAAA', null);
  setCloudResponse({ code: 2000, data: stored });
  expect(await checkCatalogue()).toEqual(['done']);
  expect(await loadCatalogue()).toEqual(stored);
});

test.each([
  ['no response', undefined, 3, undefined],
  ['the code 2004', { code: 2004 }, 3, 2004],
  ['the code 1004', { code: 1004 }, 1, 1004],
  ['no catalogue', { code: 2000 }, 1, undefined],
])('retries only errors that may be temporary: %s', async (_, reply, attempts, code) => {
  jest.useFakeTimers();
  setCloudResponse(reply);
  const outcome = checkCatalogue();
  // Covers the two waits of 1000 ms between three attempts.
  await jest.advanceTimersByTimeAsync(3000);
  jest.useRealTimers();
  expect(await outcome).toEqual(['failed', code]);
  expect(requests).toBe(attempts);
});
