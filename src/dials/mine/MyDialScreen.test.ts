import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { createWatchFaces, FIRST_MODEL_WATCH, testDynamics, waitForUpdates } from '../testing';
import { type MyDialParams, MyDialScreen } from './MyDialScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

it("shows only the reason if the installed watch face can't be loaded", async () => {
  mockRequest('_onGetMyDials', () => ({ list: [] }));
  mockRequest('_onGetDialDetail', () => Promise.reject(new CloudFailure({ message: 'no network' })));
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot: '[6, "120"]' });
  const navigation = createTestNavigation<MyDialParams>({ watchFaces });
  new MyDialScreen(navigation, testDynamics).onMount();
  navigation.emit('didFocus');
  await waitForUpdates();
  expect(jest.mocked(toastShort).mock.calls).toEqual([['no network']]);
});
