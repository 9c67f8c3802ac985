/*
 * Tests WeatherSync with fake timers, spies in place of the phone's services and a mocked cloud
 * request. Before each test, the location, the cloud and both send commands are set to succeed,
 * and a test then overrides the answer it is about. The tests move the clock by hand and count
 * calls, so the exact delays in WeatherSync are part of what they check: changing one there means
 * changing the sums here.
 */
import { showSystemScreen } from '../../../sim/phone/showSystemScreen';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import { WatchAppearanceType } from '../../device/enumerations';
import { DataCache } from '../../platform/DataCache';
import { Iot } from '../../platform/native/Iot';
import { createTestHomeScreen } from '../testing';
import { WeatherSync } from './WeatherSync';

const locationJson = JSON.stringify({ mLatitude: 52.5, mLongitude: 13.4, timeStamp: 0 });
/**
 * The city has only a `pname`, so the tests expect it as `cityName` too.
 */
const weatherResponse = { city: { pname: 'Berlin' }, weather: { temp: 7 }, forecast24hours: [{ hour: 1 }] };

jest.mock('../../cloud/VmWatchFetchAccess');
const getWeather = mockRequest('_onGetWeather', () => weatherResponse);

/**
 * The async variant also lets promise callbacks run between the timers. Advancing by 0 is
 * therefore enough to finish steps that only wait for resolved promises.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const getRequestedLanguages = () => getWeather.mock.calls.map(([query]) => query.localization);

let homeScreen: ReturnType<typeof createTestHomeScreen>;
let weatherSync: WeatherSync;
let getCurrentLocation: jest.SpyInstance;
let sendNewWeather: jest.SpyInstance;
let sendWeather: jest.SpyInstance;

beforeEach(async () => {
  // Comes before the fake timers, so waiting for the cache can't depend on a clock that only moves
  // by hand.
  await DataCache.getInstance().whenLoaded;
  jest.useFakeTimers();
  jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  getCurrentLocation = jest.spyOn(Iot.appManager, 'getCurrentLocation').mockResolvedValue(locationJson);
  sendNewWeather = jest.spyOn(Iot.devicesManager, 'sendNewWeather').mockResolvedValue(1);
  sendWeather = jest.spyOn(Iot.devicesManager, 'sendWeather').mockResolvedValue(1);
  ConnectDevicePresence.getInstance().currentMac = 'aa:bb';
  homeScreen = createTestHomeScreen();
  // Differs from `currentMac`, so the tests show which of the two addresses the commands use.
  homeScreen.setState({ cardWatchMac: 'cc:dd' });
  weatherSync = new WeatherSync(homeScreen);
});

afterEach(() => homeScreen.onUnmount());

it('runs one search for the location at a time, and loads the weather once it is found', async () => {
  getCurrentLocation.mockResolvedValue(null);
  weatherSync._getCurrentMotionPoint(true);
  weatherSync._getCurrentMotionPoint(false);
  // The searches run at 0, 2500 and 5000 ms, which makes three. The other calls join the running
  // search and add none.
  await advanceTime(5000);
  weatherSync._getCurrentMotionPoint(false);
  expect(getCurrentLocation).toHaveBeenCalledTimes(3);

  getCurrentLocation.mockResolvedValue(locationJson);
  // The fourth search succeeds after 2500 ms, and the weather is requested 500 ms later. The
  // `true` of the first call has survived the later `false` ones.
  await advanceTime(2500 + 500);
  expect(getCurrentLocation).toHaveBeenCalledTimes(4);
  expect(getWeather).toHaveBeenCalledTimes(1);
  expect(sendNewWeather).not.toHaveBeenCalled();

  getCurrentLocation.mockResolvedValue(null);
  // The earlier search has ended, so this call starts a new one at once, the fifth. Unmounting
  // keeps it from being repeated.
  weatherSync._getCurrentMotionPoint(true);
  homeScreen.onUnmount();
  await advanceTime(60_000);
  expect(getCurrentLocation).toHaveBeenCalledTimes(5);
});

// The number is the time until the search counts as failed: the full timeout for a promise that
// never settles, and none for 0/0, which is treated as an unknown position.
it.each<[string, number, () => Promise<string | null>]>([
  ['never ends', 60_000, () => new Promise(() => {})],
  ['ends with the position 0/0', 0, async () => '{"mLatitude":0,"mLongitude":0,"timeStamp":0}'],
])('searches for the location again if a search %s', async (_, searchMs, search) => {
  // Applies to the first search only. The next one gets the location from `beforeEach`.
  getCurrentLocation.mockImplementationOnce(search);
  weatherSync._getCurrentMotionPoint(true);
  // Stops 1 ms before the retry is due. The next step adds that millisecond and the 500 ms before
  // the weather is requested.
  await advanceTime(searchMs + 2499);
  expect(getCurrentLocation).toHaveBeenCalledTimes(1);
  await advanceTime(1 + 500);
  expect(getWeather.mock.calls).toEqual([[expect.objectContaining({ latitude: 52.5, longitude: 13.4 })]]);
});

it('does not repeat the search for the location in the background', async () => {
  getCurrentLocation.mockResolvedValue(null);
  weatherSync._getCurrentMotionPoint(true);
  showSystemScreen({ title: 'Home screen', text: '' }, () => {});
  await advanceTime(60_000);
  expect(getCurrentLocation).toHaveBeenCalledTimes(1);
  showSystemScreen(undefined, () => {});
  // The retry was due long ago, so it runs as soon as the system screen is gone, without another
  // delay.
  await advanceTime(0);
  expect(getCurrentLocation).toHaveBeenCalledTimes(2);
});

it("sends the weather in the watch's language, first with the new command and then with the old one", async () => {
  // No search has stored a location yet, so this call asks the phone itself.
  void weatherSync._onGetWeather('de-de');
  await advanceTime(49);
  const expectedWeather = {
    pname: 'Berlin',
    cityName: 'Berlin',
    zoneName: '',
    weathers: { temp: 7 },
    conditions: [{ hour: 1 }],
    language: 'de-de',
  };
  expect(sendNewWeather.mock.calls[0][0]).toBe('aa:bb');
  // Other fields, such as `timeStamp`, may be present without failing the comparison.
  expect(JSON.parse(sendNewWeather.mock.calls[0][1])).toMatchObject({
    ...expectedWeather,
    pid: WatchAppearanceType.square2,
  });
  expect(sendWeather).not.toHaveBeenCalled();
  // Completes the 50 ms between the two commands.
  await advanceTime(1);
  expect(JSON.parse(sendWeather.mock.calls[0][1])).toMatchObject(expectedWeather);
  expect(JSON.parse(sendWeather.mock.calls[0][1])).not.toHaveProperty('pid');

  homeScreen.languageId = 'zh-CN';
  getWeather.mockReturnValue({
    ...weatherResponse,
    city: { pname: 'Brandenburg', secondaryname: 'Potsdam', name: 'Babelsberg' },
  });
  // An empty language counts as missing, so the app's 'zh-CN' is requested as 'zh-cn'.
  void weatherSync._onGetWeather('');
  await advanceTime(0);
  expect(JSON.parse(sendNewWeather.mock.lastCall[1])).toMatchObject({
    pname: 'Brandenburg',
    cityName: 'Potsdam',
    zoneName: 'Babelsberg',
  });
  expect(getRequestedLanguages()).toEqual(['de-de', 'zh-cn']);
});

it('sends the last known weather when the cloud has failed twice', async () => {
  void weatherSync._onGetWeather();
  // Loads and sends the weather once, so that there is something stored to fall back on.
  await advanceTime(50);
  const [[, lastWeather]] = sendWeather.mock.calls;
  getWeather.mockRejectedValue(new CloudFailure({ message: 'no network' }));
  void weatherSync._onGetWeather();
  await advanceTime(1499);
  expect(getWeather).toHaveBeenCalledTimes(2);
  // The retry is the third request in total. When it fails too, the old command follows 50 ms
  // later with the same JSON as before.
  await advanceTime(1 + 50);
  expect(getWeather).toHaveBeenCalledTimes(3);
  expect(sendWeather).toHaveBeenLastCalledWith('aa:bb', lastWeather);
  await advanceTime(60_000);
  expect(sendWeather).toHaveBeenCalledTimes(2);
});
