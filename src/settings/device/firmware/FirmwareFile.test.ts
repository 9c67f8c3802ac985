/*
 * Tests when a firmware download counts as complete, and which error key a failed one returns.
 * Files go to a test store, whose `download` each test replaces.
 */
import { FileStore } from '../../../platform/FileStore';
import { FirmwareFile } from './FirmwareFile';

// Jest moves this call above the imports, so the factory has to load its helper itself.
jest.mock('../../../platform/FileStore', () => ({
  FileStore: jest.requireActual('../../../platform/storage/testing').createTestFileStore(),
}));

/**
 * `fileSize` is in KB, so 2 matches a file of 2048 bytes.
 */
const firmware = { newVersion: '1.0.13.0', url: 'https://files.example/ota/watch.bin', fileSize: 2 };

const mockDownload = (size: number) => {
  FileStore.download = (_, path) => FileStore.write(path, new Uint8Array(size));
};

it('reuses a downloaded file only if its name and size are the same', async () => {
  mockDownload(2048);
  // Each step creates a new `FirmwareFile`, so the answer has to come from the stored file.
  expect(await new FirmwareFile(firmware).isDownloaded()).toBe(false);
  expect(await new FirmwareFile(firmware).download()).toBeUndefined();
  expect(await new FirmwareFile(firmware).isDownloaded()).toBe(true);
  for (const change of [{ url: 'https://files.example/ota/watch2.bin' }, { fileSize: 3 }]) {
    expect(await new FirmwareFile({ ...firmware, ...change }).isDownloaded()).toBe(false);
  }
});

it.each([
  ['a file of the wrong size', {}, () => mockDownload(2049), 'network_error'],
  ['an unencrypted URL', { url: 'http://files.example/a.bin' }, () => mockDownload(2048), 'network_error'],
  [
    'full storage',
    {},
    () => Object.assign(FileStore, { download: () => Promise.reject(new Error('No space left')) }),
    'no_storage_tips',
  ],
] as const)('returns an error key for %s', async (_, change, prepare, errorKey) => {
  // Each case sets its own `download`, because a replaced one stays in the shared store after the
  // test.
  prepare();
  expect(await new FirmwareFile({ ...firmware, ...change }).download()).toBe(errorKey);
});
