/*
 * Tests the way from a position through the cloud's weather to the watch, with the location, the
 * request and both send commands mocked. Fake timers let the tests step up to the exact
 * millisecond of a retry or a delayed send. Each test gets a new home screen and Weather, and the
 * home screen is unmounted afterwards so that repeated attempts end.
 */
import { CloudFailure } from '../../cloud/http';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { testHome } from '../testing';
import { Weather } from './Weather';

const mockGetWeather = jest.fn();
jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onGetWeather = mockGetWeather;
  },
}));

const place = JSON.stringify({ mLatitude: 52.5, mLongitude: 13.4, timeStamp: 0 });
const reply = { city: { pname: 'Berlin' }, weather: { temp: 7 }, forecast24hours: [{ hour: 1 }] };

const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const languages = () => mockGetWeather.mock.calls.map(([query]) => query.localization);

let home: ReturnType<typeof testHome>;
let weather: Weather;
let locate: jest.SpyInstance;
let sendNewer: jest.SpyInstance;
let sendOlder: jest.SpyInstance;

beforeEach(async () => {
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  locate = jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(place);
  sendNewer = jest.spyOn(Iot.devicesManager, 'sendNewWeather').mockResolvedValue(1);
  sendOlder = jest.spyOn(Iot.devicesManager, 'sendWeather').mockResolvedValue(1);
  // The reset also clears the recorded calls, since the tests count requests from zero.
  mockGetWeather.mockReset().mockImplementation((_, ok) => ok({ code: 2000, data: reply }));
  ConnectDevicePresence.getInstance().currentMac = 'aa:bb';
  home = testHome();
  // This address differs from the connected watch's `aa:bb`, so a test can tell which of the two
  // gets the weather.
  home.setState({ cardWatch: 'cc:dd' });
  weather = new Weather(home);
});

afterEach(() => {
  home.onUnmount();
  jest.useRealTimers();
  jest.restoreAllMocks();
});

it('looks for a position in one chain, which keeps the wish for the weather', async () => {
  locate.mockResolvedValue(null);
  weather._getCurrentMotionPoint(true);
  weather._getCurrentMotionPoint(false);
  // Attempts at 0, 2500 and 5000 ms make three. The two further calls join the running chain and
  // add none.
  await wait(5000);
  weather._getCurrentMotionPoint(false);
  expect(locate).toHaveBeenCalledTimes(3);

  locate.mockResolvedValue(place);
  await wait(2500 + 500);
  expect(locate).toHaveBeenCalledTimes(4);
  // The later calls passed `false`, yet the `true` of the first still leads to one request.
  expect(mockGetWeather).toHaveBeenCalledTimes(1);
  expect(sendNewer).not.toHaveBeenCalled();

  locate.mockResolvedValue(null);
  weather._getCurrentMotionPoint(true);
  home.onUnmount();
  await wait(60_000);
  // The fifth attempt comes from the new call; after unmounting, no retry follows within a minute.
  expect(locate).toHaveBeenCalledTimes(5);
});

it('answers the watch in its own language, with the newer command and then the older', async () => {
  void weather._onGetWeather('de-de');
  // The older command follows 50 ms after the newer one, so at 49 ms it must not have been sent
  // yet.
  await wait(49);
  const sent = { pname: 'Berlin', cityName: 'Berlin', zoneName: '', language: 'de-de' };
  expect(sendNewer.mock.calls[0][0]).toBe('aa:bb');
  expect(JSON.parse(sendNewer.mock.calls[0][1])).toMatchObject({ ...sent, pid: WatchAppearanceType.square2 });
  expect(sendOlder).not.toHaveBeenCalled();
  await wait(1);
  expect(JSON.parse(sendOlder.mock.calls[0][1])).toMatchObject(sent);
  expect(JSON.parse(sendOlder.mock.calls[0][1])).not.toHaveProperty('pid');

  home.languageId = 'zh-CN';
  void weather._onGetWeather('');
  await wait(0);
  expect(languages()).toEqual(['de-de', 'zh-cn']);
});

it('sends the last known weather when the cloud fails twice', async () => {
  void weather._onGetWeather();
  await wait(50);
  const [[, known]] = sendOlder.mock.calls;
  mockGetWeather.mockImplementation((_, __, err) => err(new CloudFailure({ message: 'no network' })));
  void weather._onGetWeather();
  // The retry comes 1500 ms after the failed request. When it fails too, the text sent earlier
  // goes out unchanged, with the older command again 50 ms later.
  await wait(1499);
  expect(mockGetWeather).toHaveBeenCalledTimes(2);
  await wait(1 + 50);
  expect(mockGetWeather).toHaveBeenCalledTimes(3);
  expect(sendOlder).toHaveBeenLastCalledWith('aa:bb', known);
  await wait(60_000);
  expect(sendOlder).toHaveBeenCalledTimes(2);
});
