import { createTestNavigation } from '../../app/navigation/testing';
import { toastShort } from '../../app/widgets/toast';
import { mockRequest } from '../../cloud/testing';
import { Strings } from '../../i18n/lookup';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { createFaceRecord, createWatchFaces, SECOND_MODEL_WATCH, waitForUpdates } from '../testing';
import { type EditDialParams, EditDialScreen } from './EditDialScreen';

jest.mock('../../cloud/VmWatchFetchAccess');
jest.mock('../../app/widgets/toast', () => ({ toastShort: jest.fn() }));

mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .map((id) => createFaceRecord(Number(id))),
);

async function openScreen() {
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids: ['21', '22', '23', '24'], selectDial: 1 },
  });
  const screen = new EditDialScreen(createTestNavigation<EditDialParams>({ watchFaces }));
  screen.onMount();
  const getShownIds = () => screen.state.dialDataLists.map(({ id }) => id).join(' ');
  const [firstFace, ...otherFaces] = screen.state.dialDataLists;
  return {
    watchFaces,
    sendCommand,
    screen,
    getShownIds,
    reorderedFaces: firstFace ? [...otherFaces, firstFace] : [],
  };
}

it.each([
  ['1', 'set_success', '22 23 24 21'],
  [0, 'set_fail', '21 22 23 24'],
  ['silence', 'set_fail', '21 22 23 24'],
] as const)('keeps the new order only if the watch accepts it: %o', async (response, text, expectedIds) => {
  const { watchFaces, sendCommand, screen, getShownIds, reorderedFaces } = await openScreen();
  sendCommand.mockImplementation(async () => {
    if (response === 'silence') throw { code: '10' };
    return response as never;
  });
  const reorderPromise = screen.reorderFaces(reorderedFaces);
  expect([getShownIds(), screen.state.isShowLoading]).toEqual(['22 23 24 21', true]);
  await reorderPromise;
  expect(JSON.parse(sendCommand.mock.calls[0]?.[2] ?? '')).toMatchObject({ selectDial: 0, totalDial: 4 });
  expect(toastShort).toHaveBeenLastCalledWith(Strings(text));
  expect([getShownIds(), watchFaces.state.ids.join(' '), watchFaces.state.activeId]).toEqual([
    expectedIds,
    expectedIds,
    '22',
  ]);
  expect(screen.state.isShowLoading).toBe(false);
});

it("restores the order and shows an error if the watch doesn't respond", async () => {
  const { sendCommand, screen, getShownIds, reorderedFaces } = await openScreen();
  jest.useFakeTimers();
  sendCommand.mockReturnValue(new Promise(() => {}));
  void screen.reorderFaces(reorderedFaces);
  await jest.advanceTimersByTimeAsync(30_000);
  jest.useRealTimers();
  expect([getShownIds(), screen.state.isShowLoading]).toEqual(['21 22 23 24', false]);
  expect(toastShort).toHaveBeenLastCalledWith(Strings('set_fail'));
});

it('sends nothing to a disconnected watch, and restores the order', async () => {
  const { sendCommand, screen, getShownIds, reorderedFaces } = await openScreen();
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  await screen.reorderFaces(reorderedFaces);
  expect([getShownIds(), sendCommand.mock.calls.length]).toEqual(['21 22 23 24', 0]);
});

it('deletes the right watch face, even if the order has changed on the watch', async () => {
  const { sendCommand, screen, getShownIds } = await openScreen();
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('10');
  let respond = (_: number) => {};
  sendCommand.mockImplementation(() => new Promise((resolve) => (respond = resolve)) as never);
  screen.openDeleteDialog('22');
  const deletePromise = screen.deleteFace();
  await waitForUpdates();
  expect(sendCommand).toHaveBeenCalledWith(SECOND_MODEL_WATCH.mac, '2', '{"oldDialId":"22","newDialId":"0"}');
  appEvents.emit('ChangeDiaEvent', {
    category: 'ChangeDiaEvent',
    result: 0,
    battery: 4,
    value: '24,23,22,21,',
  });
  respond(1);
  await deletePromise;
  expect(getShownIds()).toBe('24 23 21');
  expect(toastShort).toHaveBeenLastCalledWith(Strings('successfully_deleted'));
});
