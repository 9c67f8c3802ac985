import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import { toastShort } from '../../app/widgets/toast';
import { callCloud } from '../../cloud/callCloud';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { FileStore } from '../../platform/FileStore';
import { Iot } from '../../platform/native/Iot';
import { marketFace } from '../faces/faceRecords';
import { cloudWith, FIRST, faceRecord, facesOf, look, SECOND, settle } from '../testing';
import type { WatchFaces } from '../watch/WatchFaces';
import { type DialDetailParams, DialDetailScreen } from './DialDetailScreen';

jest.mock('../../cloud/callCloud', () => ({
  ...jest.requireActual('../../cloud/callCloud'),
  callCloud: jest.fn(),
}));
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));
jest.mock('../../platform/FileStore', () => ({
  FileStore: jest.requireActual('../../platform/storage/testing').testFiles(),
}));

const lastToast = () => jest.mocked(toastShort).mock.calls.at(-1)?.[0];

beforeEach(() => {
  TouchFilter.timeMap.clear();
  jest.mocked(toastShort).mockClear();
  jest.mocked(callCloud).mockClear();
  jest.spyOn(FileStore, 'download').mockImplementation((_, path) => FileStore.write(path, 'a face'));
  jest.spyOn(Iot.devicesManager, 'isFileExists').mockResolvedValue(false);
  jest.spyOn(Iot.devicesManager, 'setDialFilePath').mockResolvedValue(true);
  jest.mocked(callCloud).mockImplementation(
    cloudWith({
      _onGetDialBatch: ({ ids }) =>
        String(ids)
          .split(',')
          .flatMap((id) => (Number(id) > 0 ? faceRecord(Number(id)) : [])),
      _onGetDialDetail: ({ id }) => faceRecord(Number(id)),
      _onAddMyDial: () => undefined,
    }) as never,
  );
});

async function open(faces: WatchFaces, id: number) {
  const dialItem = marketFace(faceRecord(id), faces.watch.pid, look);
  const navigation = createTestNavigation<DialDetailParams>({ faces, dialItem, related: [] });
  const screen = new DialDetailScreen(navigation, look);
  screen.onMount();
  await settle();
  return { screen, navigation };
}

it.each([
  [1, 'change_dia_sucessful', '35'],
  ['1', 'change_dia_sucessful', '35'],
  [0, 'dia_failed', '21'],
  [undefined, 'dia_failed', '21'],
  ['silence', 'dia_failed', '21'],
] as const)(
  'shows another face of the watch only when the answer is 1, not %o',
  async (answer, text, active) => {
    const { faces, command } = await facesOf(SECOND, { list: { ids: ['21', '35'] } });
    command.mockImplementation(async () => {
      if (answer === 'silence') throw { code: '10' };
      return answer as never;
    });
    const { screen } = await open(faces, 35);
    await screen.switchTo();
    expect(command).toHaveBeenCalledWith(
      SECOND.mac,
      '1',
      '{"totalDial":2,"selectDial":1,"supportMaxDialsNum":8,"ids":["21","35"]}',
    );
    expect(lastToast()).toBe(Strings(text));
    expect(faces.state.activeId).toBe(active);
  },
);

it('has the first model show a face of the market by its one place, unless the watch is on a call', async () => {
  const { faces } = await facesOf(FIRST, { place: '[1, "120"]' });
  const show = jest.spyOn(Iot.devicesManager, 'setDialChangeData').mockRejectedValueOnce({ code: '1' });
  const { screen, navigation } = await open(faces, 120);
  await screen.switchTo();
  expect([lastToast(), faces.state.activeId]).toEqual([Strings('watch_on_call'), '1']);

  show.mockResolvedValue(undefined);
  await screen.switchTo();
  expect(show).toHaveBeenLastCalledWith(FIRST.mac, '6');
  expect(faces.state.activeId).toBe('120');
  expect(navigation.pop).not.toHaveBeenCalled();
});

it('replaces the face that the user chose on a full watch, also when the watch is ready later', async () => {
  const ids = ['-1', '21', '22', '23'];
  const { faces, command } = await facesOf(SECOND, { list: { ids, supportMaxDialsNum: 4 } });
  const { screen } = await open(faces, 35);
  await screen.askForDownload();
  expect(screen.state).toMatchObject({ question: 'replace', replaceDialId: '21' });
  expect(screen.replaceable.map(({ id }) => id)).toEqual(['21', '22', '23']);

  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('11');
  screen.chooseReplaced('22');
  void screen.replace();
  await settle();
  expect(command).not.toHaveBeenCalled();
  let answer = (_: boolean) => {};
  const slowly = new Promise<boolean>((resolve) => (answer = resolve));
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockReturnValueOnce(slowly);
  TouchFilter.timeMap.clear();
  const secondTap = screen.askForDownload();
  appEvents.emit('UpdateEvent', { category: 'NegotiationEnd', value: '1' });
  await settle();
  answer(true);
  await secondTap;
  expect([screen.state.question, lastToast()]).toEqual([undefined, undefined]);
  const [, code, wish] = command.mock.calls[0] ?? [];
  expect([code, JSON.parse(wish ?? '')]).toEqual([
    '4',
    {
      oldDialId: '22',
      newDialId: '35',
      filePath: expect.stringMatching(/\/dial\/35\.bin$/),
      pid: SECOND.pid,
    },
  ]);
  appEvents.emit('DialEvent', { type: 'dialed', status: 1 });
  await settle();
  expect(faces.state).toMatchObject({ ids: ['-1', '21', '35', '23'], activeId: '35' });
});

describe('when the user leaves the screen', () => {
  const addRequests = () => jest.mocked(callCloud).mock.calls.filter(([{ name }]) => name === '_onAddMyDial');

  it.each([
    ['stops at once', () => Promise.reject(new Error('aborted'))],
    ['has just finished', (path: string) => FileStore.write(path, 'a face')],
  ])('aborts the download and adds no face to an account, if the download %s', async (_, finish) => {
    const { faces } = await facesOf(SECOND, { list: { ids: ['21'] } });
    const { screen } = await open(faces, 35);
    let signal: AbortSignal | undefined;
    jest.mocked(FileStore.download).mockImplementation(async (_url, path, options) => {
      signal = options?.signal;
      await settle();
      await finish(path);
    });
    const download = screen.download();
    screen.onUnmount();
    await download;
    await settle();
    await settle();
    expect(signal?.aborted).toBe(true);
    expect(addRequests()).toEqual([]);
    expect(toastShort).not.toHaveBeenCalled();
  });

  it('does not repeat a failed request to add the face to the account', async () => {
    const { faces } = await facesOf(SECOND, { list: { ids: ['21'] } });
    const { screen } = await open(faces, 35);
    const onAddMyDial = () => {
      screen.onUnmount();
      throw new Error('no network');
    };
    jest.mocked(callCloud).mockImplementation(cloudWith({ _onAddMyDial: onAddMyDial }) as never);
    await screen.download();
    await settle();
    expect(addRequests()).toHaveLength(1);
  });
});
