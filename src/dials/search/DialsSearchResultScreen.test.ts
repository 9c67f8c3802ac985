import { createTestNavigation } from '../../app/navigation/testing';
import type { FaceRecord } from '../../cloud/access/VmDialAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  SECOND_MODEL_WATCH,
  testDynamics,
} from '../testing';
import { type DialsSearchResultParams, DialsSearchResultScreen } from './DialsSearchResultScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const storeRecords = [createFaceRecord(1), createFaceRecord(2)];

async function search(resultTag: string, findRecords: (keyword: string) => FaceRecord[]) {
  const requestFaces = mockRequest('_onGetSearchDial', ({ keyword }) => ({ list: findRecords(keyword) }));
  const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['-1'] } });
  jest.useFakeTimers();
  const screen = new DialsSearchResultScreen(
    createTestNavigation<DialsSearchResultParams>({ watchFaces, resultTag }),
    testDynamics,
  );
  screen.onMount();
  await jest.advanceTimersByTimeAsync(0);
  const firstCount = screen.state.totalCount;
  await jest.advanceTimersByTimeAsync(5000);
  jest.useRealTimers();
  const keywords = requestFaces.mock.calls.map(([{ keyword }]) => keyword);
  const { searchDataList, isPopular, totalCount, showDownLoading } = screen.state;
  return { keywords, firstCount, shownCount: searchDataList.length, isPopular, totalCount, showDownLoading };
}

const expectedState = { showDownLoading: false };

it('shows the number of results', async () => {
  const result = await search('face', () => storeRecords);
  expect(result).toEqual({
    ...expectedState,
    keywords: ['face'],
    firstCount: 2,
    shownCount: 2,
    isPopular: false,
    totalCount: 2,
  });
});

it('shows popular watch faces if there are no results, and requests them only once', async () => {
  const result = await search('x', (keyword) => (keyword ? [] : storeRecords));
  expect(result).toEqual({
    ...expectedState,
    keywords: ['x', ''],
    firstCount: 0,
    shownCount: 2,
    isPopular: true,
    totalCount: 0,
  });
  const { keywords, shownCount } = await search(' ', () => []);
  expect([keywords, shownCount]).toEqual([[' ', ''], 0]);
});

it('can search again after a failed request', async () => {
  mockRequest('_onGetSearchDial', () => ({ list: storeRecords })).mockRejectedValueOnce(
    new CloudFailure({ message: 'no network' }),
  );
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, {});
  const navigation = createTestNavigation<DialsSearchResultParams>({ watchFaces, resultTag: 'face' });
  const screen = new DialsSearchResultScreen(navigation, testDynamics);
  jest.useFakeTimers();
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  expect(screen.state).toMatchObject({ hasFailed: true, showDownLoading: false });
  screen.searchAgain();
  await jest.advanceTimersByTimeAsync(1000);
  jest.useRealTimers();
  expect(screen.state).toMatchObject({ hasFailed: false, totalCount: 2 });
});
