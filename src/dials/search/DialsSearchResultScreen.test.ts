/*
 * Tests the search results screen and the screen for one style by rendering them against a mocked
 * cloud. The search helper renders the results screen, captures its text while it is loading and
 * again lets enough time pass for all delayed steps. Fake timers drive these delays, so the tests
 * depend on the durations in the screen model.
 */
import { act } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { Iot } from '../../platform/native/Iot';
import type { DialItem } from '../faces/DialItem';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  getOpenedScreens,
  SECOND_MODEL_WATCH,
} from '../testing';
import { DialMoreScreenView } from './DialMoreScreenView';
import { DialsSearchResultScreenView } from './DialsSearchResultScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

const storeRecords = [createFaceRecord(11), createFaceRecord(12)];

beforeEach(() => jest.useFakeTimers());

/**
 * Renders the screen for one search term. The findRecords function answers by keyword, so a test
 * can give the popular request, which has an empty keyword, a different answer from the first.
 */
async function search(resultTag: string, findRecords: (keyword: string) => FaceRecord[]) {
  const requestFaces = mockRequest('_onGetSearchDial', ({ keyword }) => ({ list: findRecords(keyword) }));
  const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['-1'] } });
  const navigation = renderScreen(DialsSearchResultScreenView, { watchFaces, resultTag });
  // After 500 ms the loading view must still be up, because it is hidden 800 ms after a response.
  // The next 5000 ms cover the popular request at 600 ms and the end of loading.
  await advanceTime(500);
  const firstText = getScreenText();
  await advanceTime(5000);
  expect(requestFaces).toHaveBeenCalledWith(
    expect.objectContaining({ pid: SECOND_MODEL_WATCH.pid, pageNum: 1 }),
  );
  // Keeps the keywords in call order, which shows both how many requests were made and what each
  // one asked for.
  const keywords = requestFaces.mock.calls.map(([{ keyword }]) => keyword);
  return { keywords, firstText, navigation };
}

it('shows the number of results, and opens the one that the user taps', async () => {
  const { keywords, firstText, navigation } = await search('face', () => storeRecords);
  expect(keywords).toEqual(['face']);
  expect(firstText).toBe('(loading) | Loading...');
  expect(getScreenText()).toBe('Search watch faces | 2 results | Face 11 | Face 12');
  await tap('Face 12');
  expect(getOpenedScreens(navigation)).toEqual(['dialDetailScreen | Face 12 | Face 11, Face 12']);
});

// The count stays at 0 although two popular faces are listed, since they don't match the term. A
// single space is sent unchanged, and when the popular request also returns nothing, no third
// request follows.
it('shows popular watch faces if there are no results, and requests them only once', async () => {
  const { keywords } = await search('x', (keyword) => (keyword ? [] : storeRecords));
  expect(keywords).toEqual(['x', '']);
  expect(getScreenText()).toBe('Search watch faces | 0 results | No result | Popular | Face 11 | Face 12');
  expect((await search(' ', () => [])).keywords).toEqual([' ', '']);
  expect(getScreenText()).toMatch(/0 results \| No result$/);
});

// Only the first request is rejected. The retry gets the default response with both records.
it('can search again after a failed request', async () => {
  mockRequest('_onGetSearchDial', () => ({ list: storeRecords })).mockRejectedValueOnce(
    new CloudFailure({ message: 'no network' }),
  );
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, {});
  renderScreen(DialsSearchResultScreenView, { watchFaces, resultTag: 'face' });
  await advanceTime();
  expect(getScreenText()).toBe('Search watch faces | Operation failed. Please try again. | no network');
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toContain('Search watch faces | 2 results | Face 11');
});

it('shows all watch faces of a style, and opens the one that the user taps', async () => {
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[1, "0"]' });
  const data = [11, 12, 13, 14].map(
    (id) => ({ id: String(id), dialName: `Face ${id}`, icon: '' }) as DialItem,
  );
  const navigation = renderScreen(DialMoreScreenView, { watchFaces, section: { title: 'Sport', data } });
  expect(getScreenText()).toBe('Sport | Face 11 | Face 12 | Face 13 | Face 14');
  // The user has selected another watch face on the watch.
  jest.mocked(Iot.devicesManager.getDialChangeData).mockResolvedValue('[2, "0"]');
  // The asynchronous act lets the connection check and the read from the watch finish before the
  // assertion. The first element of the new value, 2, then becomes the active ID as a string.
  await act(async () => navigation.emit('didFocus'));
  expect(watchFaces.state.activeId).toBe('2');
  await tap('Face 14');
  expect(getOpenedScreens(navigation)).toEqual([
    'dialDetailScreen | Face 14 | Face 11, Face 12, Face 13, Face 14',
  ]);
});
