/*
 * Checks that a face's file is kept unless it starts like a web page, and that URLs without a file
 * name and a silent phone are handled. The native file check is answered from the same test store
 * that downloads write to.
 */
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { checkFaceFile, downloadFace } from './faceFile';

jest.mock('../../platform/FileStore', () => ({
  FileStore: jest.requireActual('../../platform/storage/testing').createTestFileStore(),
}));

const url = 'http://cloud/face.bin';
const path = `${FileStore.cacheFolder}/dial/face.bin`;

beforeEach(() => {
  jest.spyOn(Iot.devicesManager, 'isFileExists').mockImplementation((file) => FileStore.exists(file));
});

it.each(['', 'http://cloud/', 'http://cloud/.', 'http://cloud/..'])(
  'downloads nothing from "%s", which has no file name',
  async (invalidUrl) => {
    const download = jest.spyOn(FileStore, 'download');
    await expect(downloadFace(invalidUrl)).rejects.toMatchObject({ reason: 'downloadFailed' });
    expect(download).not.toHaveBeenCalled();
  },
);

// A byte order mark and white space may precede the tag of a web page. Other leading bytes, such
// as the zero byte here, make it a face.
it.each([
  ['<!DOCTYPE html><title>Sign in</title>', false],
  ['\ufeff\n<html lang="de">', false],
  ['\0\u0001<html', true],
  ['a face', true],
])(
  'distinguishes watch faces from web pages, both after a download and later: %j',
  async (content, isFace) => {
    jest.spyOn(FileStore, 'download').mockImplementation((_, file) => FileStore.write(file, content));
    const downloadSucceeds = downloadFace(url).then(
      () => true,
      () => false,
    );
    expect([await downloadSucceeds, await FileStore.exists(path)]).toEqual([isFace, isFace]);
    // The download has removed a web page, so it's written again to check a file that was already
    // there.
    await FileStore.write(path, content);
    expect([await checkFaceFile(url), await FileStore.exists(path)]).toEqual([isFace, isFace]);
  },
);

it("can download a watch face if the phone doesn't report whether it has the file", async () => {
  // This never settles, so the check ends by its timeout and counts as no file. A download doesn't
  // ask the phone first.
  jest.mocked(Iot.devicesManager.isFileExists).mockReturnValue(new Promise(() => {}));
  jest.spyOn(FileStore, 'download').mockImplementation((_, file) => FileStore.write(file, 'a face'));
  jest.useFakeTimers();
  const hasFile = checkFaceFile(url);
  await jest.advanceTimersByTimeAsync(15_000);
  expect(await hasFile).toBe(false);
  await downloadFace(url);
});
