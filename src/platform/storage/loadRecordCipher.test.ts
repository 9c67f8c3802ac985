/**
 * Runs the phone's cipher loader through the record store, with secure storage replaced by a map
 * and a flag that makes reads fail. Before each test, a fresh store saves "Zoë", which also puts a
 * new key into the map. A test can then clear the map or set the flag and call `startApp` again to
 * see what a restarted app does with the saved record.
 */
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
}));
jest.mock('expo-crypto', () => ({
  getRandomBytes: (length: number) => Uint8Array.from(jest.requireActual('node:crypto').randomBytes(length)),
}));
// Use the cipher for phones. By default, tests use the one for browsers.
jest.mock('./loadRecordCipher', () => jest.requireActual('./loadRecordCipher.ts'));

const KEY = 'USERINFO';

function startApp() {
  // Dropping the loaded modules also drops a key they hold in memory. The secrets survive, because
  // their map belongs to the test.
  jest.resetModules();
  return jest.requireActual<typeof import('./RecordStore')>('./RecordStore').recordStore;
}

beforeEach(async () => {
  // Unlock first, or the save below would fail when it reads the key.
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

it("does not overwrite stored data while the encryption key can't be read", async () => {
  mockIsLocked = true;
  const store = startApp();
  await expect(store.load(KEY)).rejects.toThrow('locked');
  // A save that went on with a new key would leave "Zoë" unreadable.
  await expect(store.save(KEY, 'new')).rejects.toThrow('locked');
  mockIsLocked = false;
  // The same store succeeds now, so a failed key load must not be remembered.
  await expect(store.load(KEY)).resolves.toBe('Zoë');
});

it('saves no record if its encryption key could not be saved', async () => {
  mockSecrets.clear();
  const store = startApp();
  // Spy only after `startApp`, because resetting the modules creates a new mock.
  jest.spyOn(jest.requireMock('expo-secure-store'), 'setItemAsync').mockRejectedValueOnce(new Error('busy'));
  await expect(store.save(KEY, 'new')).rejects.toThrow('busy');
});

it('lets iPhones transfer the key to a new phone', () => {
  expect([...mockSecrets.values()]).toEqual([expect.objectContaining({ accessibility: 'may move' })]);
});
