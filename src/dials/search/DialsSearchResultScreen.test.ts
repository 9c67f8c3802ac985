import { createTestNavigation } from '../../app/navigation/testing';
import { callCloud } from '../../cloud/callCloud';
import { CloudFailure } from '../../cloud/http';
import { cloudWith, FIRST, faceRecord, facesOf, look, SECOND } from '../testing';
import { type DialsSearchResultParams, DialsSearchResultScreen } from './DialsSearchResultScreen';

jest.mock('../../cloud/callCloud', () => ({
  ...jest.requireActual('../../cloud/callCloud'),
  callCloud: jest.fn(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

const market = [faceRecord(1), faceRecord(2)];

async function search(resultTag: string, find: (keyword: string) => unknown[]) {
  const _onGetSearchDial = jest.fn(({ keyword }) => ({ list: find(keyword) }));
  jest.mocked(callCloud).mockImplementation(cloudWith({ _onGetSearchDial }) as never);
  const { faces } = await facesOf(SECOND, { list: { ids: ['-1'] } });
  jest.useFakeTimers();
  const screen = new DialsSearchResultScreen(
    createTestNavigation<DialsSearchResultParams>({ faces, resultTag }),
    look,
  );
  screen.onMount();
  await jest.advanceTimersByTimeAsync(0);
  const first = screen.state.totalCount;
  await jest.advanceTimersByTimeAsync(5000);
  jest.useRealTimers();
  const keywords = _onGetSearchDial.mock.calls.map(([{ keyword }]) => keyword);
  const { searchDataList, isPopular, totalCount, showDownLoading } = screen.state;
  return { keywords, first, shown: searchDataList.length, isPopular, totalCount, showDownLoading };
}

const done = { showDownLoading: false };

it('counts what it has found', async () => {
  const found = await search('face', () => market);
  expect(found).toEqual({ ...done, keywords: ['face'], first: 2, shown: 2, isPopular: false, totalCount: 2 });
});

it('shows popular faces when there are none, and asks for them only once', async () => {
  const popular = await search('x', (keyword) => (keyword ? [] : market));
  expect(popular).toEqual({
    ...done,
    keywords: ['x', ''],
    first: 0,
    shown: 2,
    isPopular: true,
    totalCount: 0,
  });
  const { keywords, shown } = await search(' ', () => []);
  expect([keywords, shown]).toEqual([[' ', ''], 0]);
});

it('searches again when the cloud could not be reached', async () => {
  jest
    .mocked(callCloud)
    .mockRejectedValueOnce(new CloudFailure({ message: 'no network' }))
    .mockResolvedValue(market);
  const { faces } = await facesOf(FIRST, {});
  const navigation = createTestNavigation<DialsSearchResultParams>({ faces, resultTag: 'face' });
  const screen = new DialsSearchResultScreen(navigation, look);
  jest.useFakeTimers();
  screen.onMount();
  await jest.advanceTimersByTimeAsync(1000);
  expect(screen.state).toMatchObject({ hasFailed: true, showDownLoading: false });
  screen.searchAgain();
  await jest.advanceTimersByTimeAsync(1000);
  jest.useRealTimers();
  expect(screen.state).toMatchObject({ hasFailed: false, totalCount: 2 });
});
