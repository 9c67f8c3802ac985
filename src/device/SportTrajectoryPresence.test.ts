/*
 * Runs the track code against a file store in memory: the mocks of `FileStore` share the map
 * `files`, so the tests can see what is stored and what is left over. Downloads are answered from
 * a table by URL, which can delay or fail them. The last two tests check byte reversal and
 * distances, which need no files.
 */
import { FileStore, RefusedDownload } from '../platform/FileStore';
import { setToastHandler } from '../platform/showToast';
import { GpsCorrector } from './GpsCorrector';
import { SportTrajectoryPresence, type TrackPoint } from './SportTrajectoryPresence';

const language = { strings: (key: string) => key };
/**
 * The sign is `00` for negative degrees and `01` otherwise. The degrees follow in units of 1e-12,
 * with twelve hexadecimal digits, so 0.5 becomes `00746a528800`.
 */
const encodeCoordinate = (sign: string, degrees: number) =>
  sign + (degrees * 1e12).toString(16).padStart(12, '0');

const files = new Map<string, string>();
beforeEach(() => {
  jest.spyOn(FileStore, 'write').mockImplementation(async (path, text) => void files.set(path, String(text)));
  jest.spyOn(FileStore, 'remove').mockImplementation(async (path) => void files.delete(path));
  jest.spyOn(FileStore, 'readText').mockImplementation(async (path) => files.get(path) ?? '');
});

test('saves the track of a phone', async () => {
  const onWritten = jest.fn();
  const track = [
    { longitude: -0.5, latitude: 51.25 },
    { longitude: 0, latitude: -51.25 },
  ];
  await new SportTrajectoryPresence()._onWriteTrajectoryDataList(track, 100, 200, onWritten);

  const path = `${FileStore.documentsFolder}/100_200.txt`;
  expect(onWritten).toHaveBeenCalledWith(path);
  expect(files.get(path)).toBe(
    encodeCoordinate('00', 0.5) +
      encodeCoordinate('01', 51.25) +
      encodeCoordinate('01', 0) +
      encodeCoordinate('00', 51.25),
  );
});

test('runs downloads at the same time, leaves out unknown positions, and shows a message for an invalid track', async () => {
  // The lowest byte comes first: the time is 6553f100, the longitude ffffffff is -1 and the
  // latitude 80000000 is -2147483648, both in units of 1e-7 degrees.
  const watchPoint = '00f15365ffffffff00000080';
  const unknownWatchPoint = '00f153650000000000000000';
  // `/page` has 24 characters, as many as one watch point, so its length alone doesn't show that
  // it is invalid. `/cut` has one digit too many.
  const responses: Record<string, { text: string; delay?: number; status?: number }> = {
    '/watch': { text: watchPoint + unknownWatchPoint, delay: 20 },
    '/phone': {
      text: [
        encodeCoordinate('01', 0) + encodeCoordinate('01', 0),
        encodeCoordinate('00', 0.5) + encodeCoordinate('01', 51.25),
      ].join(''),
    },
    '/empty': { text: '' },
    '/page': { text: '<html>1234567890</html>!' },
    '/cut': { text: `${watchPoint}0` },
    '/gone': { text: watchPoint, status: 404 },
    '/away': { text: watchPoint, status: 0 },
  };
  jest.spyOn(FileStore, 'download').mockImplementation(async (url, path) => {
    const { text = '', delay = 0, status } = responses[url] ?? {};
    await new Promise((resolve) => setTimeout(resolve, delay));
    // Status 0 means no connection here, so the check must be for undefined. Only this error makes
    // the result false, while a refused download shows the message.
    if (status !== undefined) throw status ? new RefusedDownload(status) : new Error('no network');
    files.set(path, text);
  });
  const onToast = jest.fn();
  setToastHandler(onToast);

  const received: Record<string, TrackPoint[]> = {};
  const tracks = new SportTrajectoryPresence();
  // The map still holds files of earlier tests, so only the change in its size counts.
  const fileCount = files.size;
  const results = await Promise.all(
    Object.keys(responses).map((path) =>
      tracks._getTrajectoryDataList(language, { path, dataFrom: path === '/phone' ? '1' : 2 }, (points) => {
        received[path] = points;
      }),
    ),
  );

  expect(received).toEqual({
    '/watch': [{ timeStamp: '6553f100', longitude: -1e-7, latitude: -214.7483648 }],
    '/phone': [{ longitude: -0.5, latitude: 51.25 }],
    '/empty': [],
  });
  // Keys keep the order in which they were added. `/watch` is requested first but waits 20 ms, so
  // it is last only if the downloads overlap.
  expect(Object.keys(received).at(-1)).toBe('/watch');
  expect(results).toEqual([true, true, true, true, true, true, false]);
  expect(files.size).toBe(fileCount);
  expect(onToast.mock.calls).toEqual([['no_track_data'], ['no_track_data'], ['no_track_data']]);
});

test.each([
  ['abc', null],
  ['', ''],
  ['01020304', '04030201'],
])('reverses the bytes of %p to %p', (text, reversed) => {
  expect(new SportTrajectoryPresence()._onChangeLittleEndData(text)).toBe(reversed);
});

test('calculates distances on the globe', () => {
  const corrector = GpsCorrector.getInstance();
  expect(corrector._onGetDistance(51.5, -0.12, 48.85, 2.35) / 1000).toBeCloseTo(343, 0);
  // The longitudes differ by 359 degrees, but the short way across the date line is 1 degree,
  // about 111.2 km times the cosine of 10 degrees.
  expect(corrector._onGetDistance(10, 179.5, 10, -179.5) / 1000).toBeCloseTo(109.5, 0);
  expect(corrector._onGetDistance(51.5, -0.12, 51.5, -0.12)).toBe(0);
});
