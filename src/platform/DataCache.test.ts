/*
 * Tests how the settings cache keeps its fields and the stored records in step. Most tests save
 * through one cache, wait for the storage and then create a second cache, which has to find the
 * same values. Others write records directly through `settingStore`, to imitate what other app
 * versions have left behind, or make AsyncStorage fail or respond slowly. Many saves return before
 * anything is written, so the tests have to wait before they check the storage.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { type CycleMark, DataCache, LengthUnit, TempUnit } from './DataCache';
import { settingStore } from './storage/RecordStore';

/**
 * Simulates an app start: the new instance shares the storage with earlier ones, but not their
 * fields.
 */
const restartCache = () => new DataCache();

/** Waits until all pending reads and writes have finished. */
const waitForStorage = () => new Promise((resolve) => setTimeout(resolve, 20));

// All tests use the same storage, so a record left by one of them would break those that expect
// default values.
beforeEach(() => AsyncStorage.clear());

it('has default values if nothing is stored', async () => {
  const cache = restartCache();
  await cache.whenLoaded;
  expect(cache.unitProps.lengthUnitType).toBe(LengthUnit.CM_KM);
  // The getters differ if nothing is stored: this one rejects, while the next one resolves to the
  // default values.
  await expect(cache.getAppInfoCache()).rejects.toThrow();
  await expect(cache.getPermissionsConfirmInfo()).resolves.toEqual(cache.permissionsConfirmInfo);
});

it('merges changes made before loading into the stored record', async () => {
  const firstCache = restartCache();
  firstCache.saveTheme('dark');
  firstCache.AgreeProtocolOnce();
  await waitForStorage();

  const secondCache = restartCache();
  // The stored record hasn't been read yet. Writing the default values plus this change would lose
  // the theme 'dark', so the change has to be applied to the stored record later, although the
  // field shows it at once.
  secondCache.saveThemeFollowSystem(false);
  expect(secondCache.appInfoCache.themeFollowSystem).toBe(false);
  await waitForStorage();

  const thirdCache = restartCache();
  await thirdCache.whenLoaded;
  expect(thirdCache.appInfoCache).toMatchObject({
    themeId: 'dark',
    agreeProtocolOnce: true,
    themeFollowSystem: false,
  });
});

it('keeps a stored record if the first read fails', async () => {
  restartCache().saveTheme('dark');
  await waitForStorage();

  jest.spyOn(console, 'debug').mockImplementation();
  // Only one read fails, and later ones reach the storage again. The failure must not be taken for
  // an empty record, or else the next write would replace the theme.
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('The store is busy.'));
  const cache = restartCache();
  cache.AgreeProtocolOnce();
  await waitForStorage();
  expect(cache.appInfoCache).toMatchObject({ themeId: 'dark', agreeProtocolOnce: true });
});

it('keeps changes in memory if the storage is full', async () => {
  const cache = restartCache();
  cache.saveTheme('dark');
  // Lets 'dark' reach the storage before writing starts to fail, so that the check below can tell
  // memory ('light') from storage ('dark').
  await waitForStorage();

  jest.spyOn(console, 'debug').mockImplementation();
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValue(new Error('The disk is full.'));
  cache.saveTheme('light');
  // This must resolve even though writing fails, because a rejection would end the test here.
  await cache.saveUserMarkCycleRecords(1, [{ startDate: '2026-01-01', endDate: '2026-01-05' }]);
  await waitForStorage();
  expect(cache.appInfoCache.themeId).toBe('light');
  await expect(cache.getUserMarkCycleRecords(1)).resolves.toMatchObject([{ startDate: '2026-01-01' }]);
});

it('merges records stored by another app version into the default values', async () => {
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
  const cache = restartCache();
  await cache.whenLoaded;
  // Merging works field by field: the missing totalNumber becomes 0 and the null pid becomes '',
  // while the valid values stay.
  expect(cache.lastTimeDeviceInfo).toEqual({ deviceId: 'a1', totalNumber: 0, pid: '', userId: 7 });
  // Nested objects are merged too, so colorItem keeps its color and gains an index. An object in
  // place of the icon list gives an empty list.
  expect(cache.customDialConfig).toMatchObject({ colorItem: { color: '#FF0000', index: 0 }, icons: [] });
  expect(cache.deviceUploadArray).toEqual([]);
  // The entries of these lists are kept as they are, even null. The text '7' isn't converted to a
  // number but replaced by the default, 0.
  expect(cache.weatherInfos).toMatchObject({ weathers: [{ temp: 7 }], conditions: [null, 1], timeStamp: 0 });
  // Unlike the weather conditions above, a null entry is dropped here.
  expect(cache.accountWatches.watches).toEqual([{ mac: 'a1' }]);
  await expect(cache.getDrinkWaterReminderCache()).resolves.toMatchObject({ open: '01', times: 60 });
  await expect(cache.getCustomDialConfig()).resolves.toEqual(cache.customDialConfig);
});

// The record names below are fixed by what is already on users' phones. Renaming one in the cache
// would lose that setting after an update.
it('finds the settings that a previous version of the app has stored', async () => {
  await settingStore.save('appInfo', { themeId: 'dark', agreeProtocolOnce: true });
  await settingStore.save('loginHost', 'eu.example');
  await settingStore.save('permissionsConfirmInfo', { contacts: true });
  await settingStore.save('healthProps', { healthAuth: true });
  await settingStore.save('stravaUserId', '7');
  // The user's id precedes the name without a separator, so '7dailyTarget' holds the goals of user
  // 7.
  await settingStore.save('7dailyTarget', { step: '9,000' });
  await settingStore.save('7femalePhoneNotifyConfig', { daysBeforeCycle: 1 });
  await settingStore.save('7userMarkCycleRecords', [{ startDate: '2026-01-01', endDate: '2026-01-05' }]);
  const cache = restartCache();
  await cache.whenLoaded;
  cache.loadRecordsOfUser(7);
  await waitForStorage();
  expect(cache).toMatchObject({
    appInfoCache: { themeId: 'dark', agreeProtocolOnce: true },
    loginHost: 'eu.example',
    permissionsConfirmInfo: { contacts: true, location: false },
    healthProps: { healthAuth: true },
    ownsStravaConnection: true,
    dailyTargetCache: { step: '9,000', kilocalorie: '400' },
    femaleHealthPhoneNotifyConfig: { daysBeforeCycle: 1, daysBeforeOvulation: 3 },
  });
  await expect(cache.getUserMarkCycleRecords(7)).resolves.toMatchObject([{ startDate: '2026-01-01' }]);
});

it('keeps the changes of all overlapping saves, in memory and in storage', async () => {
  const cache = restartCache();
  await cache.whenLoaded;
  cache.saveLengthUnit(LengthUnit.IN_MI);
  // The short pauses make the later saves start at different stages of the earlier ones. If each
  // save wrote back a copy of the record read at its start, the last one would undo the others.
  await Promise.resolve();
  cache.saveTempUnit(TempUnit.Fehrenheit);
  cache.saveHourTimeUnit(1);
  await Promise.resolve().then(() => Promise.resolve());
  cache.saveWeightUnit(1);
  await waitForStorage();
  const expectedUnits = { lengthUnitType: 1, tempUnitType: 1, hourTimeUnit: 1, weightUnitType: 1 };
  expect(cache.unitProps).toEqual(expectedUnits);
  await expect(settingStore.load('unitProps')).resolves.toEqual(expectedUnits);
});

it('keeps quick changes if reading from storage is slow', async () => {
  const cache = restartCache();
  await cache.whenLoaded;
  jest.useFakeTimers();
  // The original has to be taken before the spy replaces it, or else the mock would call itself
  // endlessly.
  const { getItem } = AsyncStorage;
  jest.spyOn(AsyncStorage, 'getItem').mockImplementation(async (key) => {
    await new Promise((resolve) => setTimeout(resolve, 10));
    return getItem(key);
  });
  const changes = [
    () => cache.saveLengthUnit(1),
    () => cache.saveTempUnit(1),
    () => cache.saveHourTimeUnit(1),
  ];
  for (const saveChange of changes) {
    saveChange();
    // The saves start at 0, 15 and 30 ms, and a read takes 10 ms. Each later save thus begins
    // after one read could have finished, but before two in a row could.
    await jest.advanceTimersByTimeAsync(15);
  }
  // `waitForStorage` would hang here, because its timer is faked as well.
  await jest.advanceTimersByTimeAsync(100);
  expect(cache.unitProps).toMatchObject({ lengthUnitType: 1, tempUnitType: 1, hourTimeUnit: 1 });
});

it('updates the field once the record is saved', async () => {
  const cache = restartCache();
  await cache.whenLoaded;
  const entries = [{ key: 'AA', sn: '1', softVersion: '1.0' }];
  cache.saveAboutDeviceInfo(entries);
  // The field still has its old value right after the call, so callers can't read the new entries
  // back immediately.
  expect(cache.aboutDevicesInfo).toEqual([]);
  await waitForStorage();
  expect(cache.aboutDevicesInfo).toEqual(entries);
});

it('keeps the settings of both reminders apart after a restart', async () => {
  const cache = restartCache();
  cache.saveDrinkWaterReminderCache({ open: '01', times: '60', startTime: '08:00', endTime: '20:00' });
  cache.saveStandUpReminderCache({ open: '01', times: '45', startTime: '09:00', endTime: '17:00' });
  await waitForStorage();

  const restartedCache = restartCache();
  restartedCache.loadDrinkWaterReminderCache();
  restartedCache.loadStandUpReminderCache();
  await waitForStorage();
  // Both records have the same shape, so only the different times reveal a mix-up.
  expect(restartedCache).toMatchObject({
    drinkWaterReminderCache: { times: '60' },
    standUpReminderCache: { times: '45' },
  });
});

it('keeps the current goals when loading those of a watch without any', async () => {
  const cache = restartCache();
  cache.saveDailyTargetToQIV('dailyTargetA', { ...cache.dailyTargetCache, step: '7,000' });
  // Nothing is stored under this name. The goals in memory must then stay at '7,000' instead of
  // returning to the default.
  cache.loadDailyTargetCache('dailyTargetB');
  await waitForStorage();
  expect(cache.dailyTargetCache.step).toBe('7,000');
});

it('never shows a user the cycle marks of another user', async () => {
  const marks: CycleMark[] = [{ startDate: '2026-01-01', endDate: '2026-01-05' }];
  const cache = restartCache();
  await cache.saveUserMarkCycleRecords(1, marks);
  expect(cache.userMarkCycleRecords).toEqual(marks);

  cache.loadUserMarkCycleRecords(1);
  // Both loads are pending at once. The later call decides, so the marks of user 1 must not appear
  // even if their read finishes last.
  cache.loadUserMarkCycleRecords(2);
  await waitForStorage();
  // The field belongs to user 2 by now, so a late save for user 1 must leave it alone.
  await cache.saveUserMarkCycleRecords(1, marks);
  expect(cache.userMarkCycleRecords).toEqual([]);

  cache.loadUserMarkCycleRecords(1);
  await waitForStorage();
  expect(cache.userMarkCycleRecords).toEqual(marks);
});

it('stores the session encrypted', async () => {
  const session = {
    timeStamp: 1,
    jwtToken: 'jwt-1',
    vmtoken: 'vm-1',
    refreshToken: 'r-1',
    clientId: 'phone',
  };
  restartCache().saveAutoLoginInfo(session);
  await waitForStorage();
  // Reads the raw item, without the decryption. A missing item fails the test too, because
  // `toMatch` doesn't accept null.
  expect(await AsyncStorage.getItem('setting:autoLoginConfig')).not.toMatch(/jwt|phone/);

  const restartedCache = restartCache();
  await restartedCache.whenLoaded;
  expect(restartedCache.autoLoginCache).toMatchObject(session);
});

it('separates goals, reminders and the Strava connection by user', async () => {
  const cache = restartCache();
  await cache.whenLoaded;
  // Returns the reminder switch, the step goal and whether the user owns the Strava connection, in
  // this order. The fields are read after the wait, when the user's records have replaced the
  // previous ones.
  const loadSettingsOfUser = async (user: number) => {
    cache.loadRecordsOfUser(user);
    await waitForStorage();
    const {
      femaleHealthPhoneNotifyConfig: phoneReminders,
      dailyTargetCache: dailyTarget,
      ownsStravaConnection,
    } = cache;
    return [phoneReminders.isPhoneNotifyOpen, dailyTarget.step, ownsStravaConnection];
  };

  expect(await loadSettingsOfUser(1)).toEqual([false, '5,000', false]);
  cache.saveDailyTargetToQIV('dailyTarget', { ...cache.dailyTargetCache, step: '9,000' });
  cache.saveFemaleNotifyConfig({ ...cache.femaleHealthPhoneNotifyConfig, isPhoneNotifyOpen: true });
  cache.assignStravaConnection();
  // The changes of user 1 are still being saved when user 2 logs in.
  expect(await loadSettingsOfUser(2)).toEqual([false, '5,000', false]);
  expect(await loadSettingsOfUser(1)).toEqual([true, '9,000', true]);
  // The reset clears the fields but not the storage, so loading user 1 again brings the same
  // settings back.
  cache.resetUserRecords();
  expect(await loadSettingsOfUser(1)).toEqual([true, '9,000', true]);
  cache.resetUserRecords();
  cache.loadRecordsOfUser(1);
  // The settings of user 1 are still being loaded when user 2 logs in.
  expect(await loadSettingsOfUser(2)).toEqual([false, '5,000', false]);
});
