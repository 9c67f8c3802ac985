/*
 * Tests the stored records, both through the callbacks of `StorageUtils` and directly through
 * `RecordStore`. Some tests replace single calls of AsyncStorage to simulate a slow or full disk,
 * or read its raw entries under the `record:` prefix. The disk is cleared before each test, but
 * the shared stores stay the same objects throughout.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { StorageUtils } from './StorageUtils';
import { RecordStore, recordStore, settingStore } from './storage/RecordStore';

const storage = StorageUtils.getInstance();

/**
 * Resolves with the error's name on failure, so tests can compare a missing record like a value.
 */
const loadValue = (key: string) =>
  new Promise<unknown>((resolve) => storage._load(key, resolve, (name) => resolve(name)));

beforeEach(() => AsyncStorage.clear());

it('returns a saved value, even false, until it is removed', async () => {
  await storage._sava3('NOTICEGUIDE', false, null);
  expect(await loadValue('NOTICEGUIDE')).toBe(false);
  storage._remove('NOTICEGUIDE');
  expect(await loadValue('NOTICEGUIDE')).toBe('NotFoundError');
});

it('does not return an expired record', async () => {
  await storage._sava3('CLOCKCONFIGS', [], 1000);
  expect(await loadValue('CLOCKCONFIGS')).toEqual([]);
  // The record expires after 1000 ms, so 1001 ms from now is past its end.
  jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1001);
  expect(await loadValue('CLOCKCONFIGS')).toBe('NotFoundError');
});

it('keeps the value of the latest save, even if an earlier one takes longer', async () => {
  const { setItem } = AsyncStorage;
  // Only the first write is delayed. If the saves didn't wait for each other, 'new' would be
  // written first and then overwritten by 'old' 20 ms later.
  jest.spyOn(AsyncStorage, 'setItem').mockImplementationOnce(async (key, value) => {
    await new Promise((resolve) => setTimeout(resolve, 20));
    await setItem(key, value);
  });
  void storage._sava3('DIAL', 'old', null);
  void storage._sava3('DIAL', 'new', null);
  expect(await loadValue('DIAL')).toBe('new');
});

it('keeps the old record if a save fails', async () => {
  jest.spyOn(console, 'debug').mockImplementation();
  await storage._sava3('DIAL', 'old', null);
  jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('The disk is full.'));
  await expect(storage._sava3('DIAL', 'lost', null)).rejects.toThrow('full');
  // The mocked rejection covers a single call, so this failure comes from the value itself: a
  // BigInt has no JSON form.
  await expect(storage._sava3('DIAL', 1n, null)).rejects.toThrow();
  expect(await loadValue('DIAL')).toBe('old');
  // A failed save must not block later ones for the same key.
  await storage._sava3('DIAL', 'new', null);
  expect(await loadValue('DIAL')).toBe('new');
});

it('keeps an important record in memory if the disk is full, until it is replaced or removed', async () => {
  const saveToFullDisk = async (name: string) => {
    jest.spyOn(AsyncStorage, 'setItem').mockRejectedValueOnce(new Error('The disk is full.'));
    await expect(recordStore.saveOrKeepInMemory('USERINFO', name)).rejects.toThrow('full');
    expect(await loadValue('USERINFO')).toBe(name);
  };
  await saveToFullDisk('Ada');
  // Each round starts with 'Ada' in memory only, so both methods must replace that copy as well.
  // The last step of the round puts 'Ada' back, which leaves a copy in memory for the removal
  // below.
  for (const method of ['save', 'saveIfChanged'] as const) {
    await recordStore[method]('USERINFO', 'Zoe');
    expect(await loadValue('USERINFO')).toBe('Zoe');
    await saveToFullDisk('Ada');
  }
  storage._remove('USERINFO');
  expect(await loadValue('USERINFO')).toBe('NotFoundError');
});

it('saves even short records as long texts, because iPhones replace only those in one step', async () => {
  await storage._sava3('DIAL', 1, null);
  // The value is a single digit, so nearly all of this length must be filler.
  expect((await AsyncStorage.getItem('record:DIAL'))?.length).toBeGreaterThan(1024);
});

it('encrypts accounts, sessions and health data', async () => {
  const accountKeys = ['ACCOUNTINFO', 'USERINFO', 'USERINFOS', 'autoLoginConfig', 'addDeviceUpload'];
  const healthKeys = ['7userMarkCycleRecords', '7 a1 exchangedCycleMark', 'heartFunctionData'];
  for (const key of [...accountKeys, ...healthKeys]) {
    await recordStore.save(key, 'secret');
    // Allows only Base64 characters, followed by spaces as filler. Readable JSON would fail
    // because of its quotation marks.
    expect(await AsyncStorage.getItem(`record:${key}`)).toMatch(/^[\w+/]+=* *$/);
  }
});

it('removes a record that is still being saved', async () => {
  void storage._sava3('DIAL', 1, null);
  storage._remove('DIAL');
  expect(await loadValue('DIAL')).toBe('NotFoundError');
});

it('removes all records, but not the settings', async () => {
  await settingStore.save('loginHost', 'eu.example');
  void storage._sava3('DIAL', 1, null);
  storage._removeAll();
  // `_removeAll` returns no promise, so this second call gives the test something to await.
  await storage._getStorage().removeAll();
  expect(await loadValue('DIAL')).toBe('NotFoundError');
  await expect(settingStore.load('loginHost')).resolves.toBe('eu.example');
});

it('rejects a new key if the store is full', async () => {
  // With a limit of 1, 'a' takes the only place. Saving 'a' again needs no further place, so it
  // must still work.
  const smallStore = new RecordStore('small:', 1);
  await smallStore.save('a', 1);
  await expect(smallStore.save('b', 1)).rejects.toThrow();
  await smallStore.save('a', 2);
  await expect(smallStore.load('a')).resolves.toBe(2);
});
