import AsyncStorage from '@react-native-async-storage/async-storage';
import { type CycleMark, DataCache, type DeviceUploadEntry, LengthUnit, TempUnit } from './DataCache';
import { settingStore } from './storage/RecordStore';

const restarted = () => new DataCache();

/** Everything that is on its way to or from the store has arrived. */
const settled = () => new Promise((resolve) => setTimeout(resolve, 20));

beforeEach(() => AsyncStorage.clear());

it('starts with defaults and nothing stored', async () => {
  const cache = restarted();
  await cache.whenLoaded;
  expect(cache.unitProps.lengthUnitType).toBe(LengthUnit.CM_KM);
  await expect(cache.getAppInfoCache()).rejects.toThrow();
  await expect(cache.getPermissionsConfirmInfo()).resolves.toEqual(cache.permissionsConfirmInfo);
});

it('puts a change made before the records have loaded on the stored record', async () => {
  const first = restarted();
  first.saveTheme('dark');
  first.AgreeProtocolOnce();
  await settled();

  const second = restarted();
  second.saveThemeFollowSystem(false);
  expect(second.appInfoCache.themeFollowSystem).toBe(false);
  await settled();

  const third = restarted();
  await third.whenLoaded;
  expect(third.appInfoCache).toMatchObject({
    themeId: 'dark',
    agreeProtocolOnce: true,
    themeFollowSystem: false,
  });
});

it('adds to the activation reports that wait, also before they have loaded', async () => {
  const report = (mac: string) => ({ mac, timeString: 1 }) as DeviceUploadEntry;
  const queue = ({ deviceUploadArray }: DataCache) => deviceUploadArray.map(({ mac }) => mac);
  restarted().saveVmAddDeviceUpload([report('a'), report('b')]);
  await settled();

  const cache = restarted();
  for (const mac of ['b', 'c']) cache.saveVmAddDeviceUpload([...cache.deviceUploadArray, report(mac)]);
  await settled();
  expect(queue(cache)).toEqual(['a', 'b', 'c']);
  cache.saveVmAddDeviceUpload([report('c')]);
  expect(queue(cache)).toEqual(['c']);
});

it('keeps a record that the store failed to read at first', async () => {
  restarted().saveTheme('dark');
  await settled();

  jest.spyOn(console, 'debug').mockImplementation();
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('The store is busy.'));
  const cache = restarted();
  cache.AgreeProtocolOnce();
  await settled();
  expect(cache.appInfoCache).toMatchObject({ themeId: 'dark', agreeProtocolOnce: true });
});

it('lays what another version of the app has stored over the defaults', async () => {
  await settingStore.save('lastTimeConnectDevice', { deviceId: 'a1', pid: null, userId: 7 });
  await settingStore.save('customDialConfig', { colorItem: { color: '#FF0000' }, icons: {} });
  await settingStore.save('addDeviceUpload', 'none');
  await settingStore.save('weatherInfoProps', {
    weathers: [{ temp: 7 }],
    conditions: [null, 1],
    timeStamp: '7',
  });
  await settingStore.save('ownWatches', { userId: 7, watches: [null, { mac: 'a1' }] });
  await settingStore.save('app_drink_water_reminder', { open: '01', times: 60 });
  const cache = restarted();
  await cache.whenLoaded;
  expect(cache.lastTimeDeviceInfo).toEqual({ deviceId: 'a1', totalNumber: 0, pid: '', userId: 7 });
  expect(cache.customDialConfig).toMatchObject({ colorItem: { color: '#FF0000', index: 0 }, icons: [] });
  expect(cache.deviceUploadArray).toEqual([]);
  expect(cache.weatherInfos).toMatchObject({ weathers: [{ temp: 7 }], conditions: [null, 1], timeStamp: 0 });
  expect(cache.accountWatches.watches).toEqual([{ mac: 'a1' }]);
  await expect(cache.getDrinkWaterReminderCache()).resolves.toMatchObject({ open: '01', times: 60 });
  await expect(cache.getCustomDialConfig()).resolves.toEqual(cache.customDialConfig);
});

it('ends overlapping saves with every change in, in memory and in the store', async () => {
  const cache = restarted();
  await cache.whenLoaded;
  cache.saveLengthUnit(LengthUnit.IN_MI);
  await Promise.resolve();
  cache.saveTempUnit(TempUnit.Fehrenheit);
  cache.saveHourTimeUnit(1);
  await Promise.resolve().then(() => Promise.resolve());
  cache.saveWeightUnit(1);
  await settled();
  const all = { lengthUnitType: 1, tempUnitType: 1, hourTimeUnit: 1, weightUnitType: 1 };
  expect(cache.unitProps).toEqual(all);
  await expect(settingStore.load('unitProps')).resolves.toEqual(all);
});

it('lets a field follow the record that was saved', async () => {
  const cache = restarted();
  await cache.whenLoaded;
  const entries = [{ key: 'AA', sn: '1', softVersion: '1.0' }];
  cache.saveAboutDeviceInfo(entries);
  expect(cache.aboutDevicesInfo).toEqual([]);
  await settled();
  expect(cache.aboutDevicesInfo).toEqual(entries);
});

it('keeps the goals of one watch while another has none', async () => {
  const cache = restarted();
  cache.saveDailyTargetToQIV('dailyTargetA', { ...cache.dailyTargetCache, step: '7,000' });
  cache.loadDailyTargetCache('dailyTargetB');
  await settled();
  expect(cache.dailyTargetCache.step).toBe('7,000');
});

it("never shows one user another's cycle marks", async () => {
  const marks: CycleMark[] = [{ startDate: '2026-01-01', endDate: '2026-01-05' }];
  const cache = restarted();
  await cache.saveUserMarkCycleRecords(1, marks);
  expect(cache.userMarkCycleRecords).toEqual(marks);

  cache.loadUserMarkCycleRecords(1);
  cache.loadUserMarkCycleRecords(2);
  await settled();
  await cache.saveUserMarkCycleRecords(1, marks);
  expect(cache.userMarkCycleRecords).toEqual([]);

  cache.loadUserMarkCycleRecords(1);
  await settled();
  expect(cache.userMarkCycleRecords).toEqual(marks);
});

it('stores the session so that its file tells nothing', async () => {
  const session = {
    timeStamp: 1,
    jwtToken: 'jwt-1',
    vmtoken: 'vm-1',
    refreshToken: 'r-1',
    clientId: 'phone',
  };
  restarted().saveAutoLoginInfo(session);
  await settled();
  expect(await AsyncStorage.getItem('setting:autoLoginConfig')).not.toMatch(/jwt|phone/);

  const next = restarted();
  await next.whenLoaded;
  expect(next.autoLoginCache).toMatchObject(session);
});

it('keeps goals, reminders and the link to Strava apart for each user, also what was stored without a name', async () => {
  await settingStore.save('femalePhoneNotifyConfig', { isPhoneNotifyOpen: true });
  const cache = restarted();
  await cache.whenLoaded;
  const seen = async (user: number) => {
    cache.endRecords();
    cache.startRecordsOf(user);
    await settled();
    const { femaleHealthPhoneNotifyConfig: reminders, dailyTargetCache: goals, ownsStravaConnection } = cache;
    return [reminders.isPhoneNotifyOpen, goals.step, ownsStravaConnection];
  };
  const setGoal = (step: string) =>
    cache.saveDailyTargetToQIV('dailyTarget', { ...cache.dailyTargetCache, step });

  expect(await seen(1)).toEqual([true, '5,000', true]);
  setGoal('9,000');
  await settled();
  expect(await seen(2)).toEqual([false, '5,000', false]);
  setGoal('2,000');
  cache.claimStrava();
  await settled();
  expect(await seen(1)).toEqual([true, '9,000', false]);
  expect(await seen(2)).toEqual([false, '2,000', true]);
});

it('lets who had marks before there were several users begin with the reminders of then', async () => {
  await settingStore.save('femalePhoneNotifyConfig', { isPhoneNotifyOpen: true });
  await settingStore.save('2userMarkCycleRecords', []);
  const cache = restarted();
  await cache.whenLoaded;
  const reminders = async (user: number) => {
    cache.endRecords();
    cache.startRecordsOf(user);
    await settled();
    return cache.femaleHealthPhoneNotifyConfig;
  };
  cache.saveFemaleNotifyConfig({ ...(await reminders(1)), isPhoneNotifyOpen: false });
  await cache.saveUserMarkCycleRecords(3, []);
  expect(cache.owners).toMatchObject({ unnamed: '1', heirs: ['2'] });
  expect((await reminders(2)).isPhoneNotifyOpen).toBe(true);
  expect((await reminders(3)).isPhoneNotifyOpen).toBe(false);
});
