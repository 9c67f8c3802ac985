import { callCloud } from './callCloud';
import { mockRequest } from './testing';
import { VmWatchFetchAccess } from './VmWatchFetchAccess';

jest.mock('./VmWatchFetchAccess');

const { _onQueryUserInfoData, _onGetWomenHealthData } = new VmWatchFetchAccess();
const getProfile = mockRequest('_onQueryUserInfoData', () => ({ height: '170' }));

it.each([1, 2])('removes the mocks of a test, and resets those of the file: test %s', async () => {
  const printError = jest.spyOn(console, 'error').mockImplementation();
  await expect(callCloud(_onGetWomenHealthData, {})).rejects.toThrow("mockRequest('_onGetWomenHealthData'");
  expect(printError).toHaveBeenCalledTimes(1);
  printError.mockRestore();
  await expect(callCloud(_onQueryUserInfoData, {})).resolves.toEqual({ height: '170' });
  expect(getProfile).toHaveBeenCalledTimes(1);

  mockRequest('_onGetWomenHealthData', () => ({ femaleCycle: '28' }));
  getProfile.mockResolvedValue({ height: '180' });
  await expect(callCloud(_onGetWomenHealthData, {})).resolves.toEqual({ femaleCycle: '28' });
  await expect(callCloud(_onQueryUserInfoData, {})).resolves.toEqual({ height: '180' });
});
