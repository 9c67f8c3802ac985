import AsyncStorage from '@react-native-async-storage/async-storage';

const mockSecrets = new Map<string, { value: string; accessibility?: string }>();
let mockIsLocked = false;

jest.mock('expo-secure-store', () => ({
  AFTER_FIRST_UNLOCK: 'may move',
  getItemAsync: async (name: string) => {
    if (mockIsLocked) throw new Error('The phone is locked.');
    return mockSecrets.get(name)?.value ?? null;
  },
  setItemAsync: async (name: string, value: string, options: { keychainAccessible: string }) =>
    void mockSecrets.set(name, { value, accessibility: options.keychainAccessible }),
  deleteItemAsync: async (name: string) => void mockSecrets.delete(name),
}));
jest.mock('expo-crypto', () => ({
  getRandomBytes: (length: number) => Uint8Array.from(jest.requireActual('node:crypto').randomBytes(length)),
}));
// Use the cipher for phones. By default, tests use the one for browsers.
jest.mock('./loadRecordCipher', () => jest.requireActual('./loadRecordCipher.ts'));

const KEY = 'USERINFO';

function startApp() {
  jest.resetModules();
  return jest.requireActual<typeof import('./RecordStore')>('./RecordStore').recordStore;
}

beforeEach(async () => {
  mockIsLocked = false;
  mockSecrets.clear();
  await startApp().save(KEY, 'Zoë');
});

it('treats a record as missing if its key stayed on another phone', async () => {
  mockSecrets.clear();
  const store = startApp();
  await expect(store.load(KEY)).rejects.toMatchObject({ name: 'NotFoundError' });
  await store.save(KEY, 'new');
  await expect(store.load(KEY)).resolves.toBe('new');
});

it('encrypts the answer in the notification guide if an older version has stored it, but keeps it', async () => {
  const recordText = JSON.stringify({ data: true, expires: null });
  await AsyncStorage.setItem('record:NOTICEGUIDE', recordText.padEnd(1025));
  await expect(startApp().load('NOTICEGUIDE')).resolves.toBe(true);
  await expect(startApp().load('NOTICEGUIDE')).resolves.toBe(true);

  // Some Android phones copy the record to a new phone, but not the key.
  mockSecrets.clear();
  await expect(startApp().load('NOTICEGUIDE')).rejects.toMatchObject({ name: 'NotFoundError' });
});

it("does not overwrite stored data while the encryption key can't be read", async () => {
  mockIsLocked = true;
  const store = startApp();
  await expect(store.load(KEY)).rejects.toThrow('locked');
  await expect(store.save(KEY, 'new')).rejects.toThrow('locked');
  mockIsLocked = false;
  await expect(store.load(KEY)).resolves.toBe('Zoë');
});

it('makes the key of older versions transferable to a new phone', async () => {
  const [savedKey] = mockSecrets.values();
  mockSecrets.clear();
  mockSecrets.set('recordKey', { value: String(savedKey?.value), accessibility: 'stays' });
  await expect(startApp().load(KEY)).resolves.toBe('Zoë');
  expect([...mockSecrets.values()]).toEqual([{ value: savedKey?.value, accessibility: 'may move' }]);
});
