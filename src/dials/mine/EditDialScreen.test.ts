/*
 * Runs the edit screen against a second-model watch whose commands are mocked, and compares three
 * things: the text on the screen, the command sent, and the state of WatchFaces afterwards.
 * openScreen switches to fake timers, so waiting for the watch takes no real time, and the tests
 * move the clock themselves. The reorder tests share moveFirstFace and differ in how the watch
 * answers. The delete test holds the answer back to let the watch report a new order in between.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { mockRequest } from '../../cloud/testing';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import { createFaceRecord, createWatchFaces, SECOND_MODEL_WATCH } from '../testing';
import { EditDialScreenView } from './EditDialScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

// Answers with one record for each ID in the comma-separated request, so an ID such as 21 shows up
// as "Face 21".
mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .map((id) => createFaceRecord(Number(id))),
);

const ORIGINAL_ORDER = 'MINE | Face 21 | Face 22 | Face 23 | Face 24';
const NEW_ORDER = 'MINE | Face 22 | Face 23 | Face 24 | Face 21';

async function openScreen() {
  jest.useFakeTimers();
  // selectDial counts from zero: 1 makes 22 the active face.
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids: ['21', '22', '23', '24'], selectDial: 1 },
  });
  const navigation = renderScreen(EditDialScreenView, { watchFaces });
  expect(getScreenText()).toBe(ORIGINAL_ORDER);
  return { watchFaces, sendCommand, navigation };
}

/** Moves the first watch face to the end of the list. */
async function moveFirstFace(): Promise<void> {
  const handle = screen.getByLabelText('Face 21', { selector: '[role=slider]' });
  // Moves the face with the keyboard: three steps down take it from index 0 to index 3, past 22,
  // 23 and 24, and Enter drops it.
  for (const key of ['ArrowDown', 'ArrowDown', 'ArrowDown', 'Enter']) fireEvent.keyDown(handle, { key });
  await advanceTime();
}

// The watch accepts, refuses, or fails with an error. The last two must look the same to the user.
it.each([
  ['1', 'Setting successful', NEW_ORDER, '22 23 24 21 99'],
  [0, 'Setting failed', ORIGINAL_ORDER, '21 22 23 24 99'],
  ['silence', 'Setting failed', ORIGINAL_ORDER, '21 22 23 24 99'],
] as const)(
  'keeps the new order only if the watch accepts it: %o',
  async (response, text, expectedOrder, expectedIds) => {
    const { watchFaces, sendCommand } = await openScreen();
    // The cloud doesn't know the last watch face, so the app can't show it. It must stay on the watch.
    watchFaces.setState({ ids: [...watchFaces.state.ids, '99'] });
    // The answer is delayed by two seconds, so that the loading overlay and the order behind it
    // can be checked first.
    sendCommand.mockImplementation(async () => {
      await new Promise((resolve) => setTimeout(resolve, 2000));
      if (response === 'silence') throw { code: '10' };
      return response as never;
    });
    await moveFirstFace();
    expect(getScreenText()).toBe('(loading)');
    // The new order is already visible behind the loading overlay.
    expect(screen.getAllByText(/^Face/).map(({ textContent }) => textContent)).toEqual([
      'Face 22',
      'Face 23',
      'Face 24',
      'Face 21',
    ]);
    await advanceTime(1500);
    // The active face is still 22, but it has moved from index 1 to 0, so selectDial must move
    // with it. The hidden 99 is sent at the end.
    expect(JSON.parse(sendCommand.mock.calls[0]?.[2] ?? '')).toMatchObject({
      ids: ['22', '23', '24', '21', '99'],
      selectDial: 0,
      totalDial: 5,
    });
    expect(getScreenText()).toBe(`${expectedOrder} | ${text}`);
    expect([watchFaces.state.ids.join(' '), watchFaces.state.activeId]).toEqual([expectedIds, '22']);
  },
);

it("restores the order and shows an error if the watch doesn't respond", async () => {
  const { sendCommand } = await openScreen();
  // This promise never settles. The screen model has no time limit of its own, so sendOrder has to
  // give up within the 30 seconds below.
  sendCommand.mockReturnValue(new Promise(() => {}));
  await moveFirstFace();
  await advanceTime(30_000);
  expect(getScreenText()).toBe(`${ORIGINAL_ORDER} | Setting failed`);
});

it('sends nothing to a disconnected watch, and restores the order', async () => {
  const { sendCommand } = await openScreen();
  // The connection is lost after the list has been loaded, so there is an order to restore.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  await moveFirstFace();
  expect(getScreenText()).toBe(`${ORIGINAL_ORDER} | Please connect the device first`);
  expect(sendCommand).not.toHaveBeenCalled();
});

it('deletes the right watch face, even if the order has changed on the watch', async () => {
  const { watchFaces, sendCommand, navigation } = await openScreen();
  jest.spyOn(Iot.devicesManager, 'paramsNegotiate').mockResolvedValue('10');
  // Holds the resolver of the pending command, so the test decides when the watch answers.
  let respond = (_: number) => {};
  sendCommand.mockImplementation(() => new Promise((resolve) => (respond = resolve)) as never);
  await tap('Delete: Face 23');
  expect(getScreenText()).toBe('Are you sure you want to delete this watch face? | NO | YES');
  await tap('NO');
  expect(sendCommand).not.toHaveBeenCalled();
  await tap('Delete: Face 22', 'YES');
  expect(sendCommand).toHaveBeenCalledWith(SECOND_MODEL_WATCH.mac, '2', '{"oldDialId":"22","newDialId":"0"}');
  // The watch reverses its order while 22 is being deleted. Face 22 was at index 1, where 23 is
  // now, so removing by the old index would hit the wrong face. 22 now has index 2, which 21 takes
  // over after the deletion.
  const newOrder = { result: 2, battery: 4, value: '24,23,22,21,' };
  await act(async () => appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', ...newOrder }));
  await act(async () => respond(1));
  expect(getScreenText()).toBe('MINE | Face 24 | Face 23 | Face 21 | Deleted successfully');
  // The watch showed the deleted watch face, and now shows the next one.
  expect(watchFaces.state.activeId).toBe('21');
  await tap('CONFIRM');
  expect(navigation.pop).toHaveBeenCalled();
});

it("doesn't let the user delete the last watch face", async () => {
  const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
  renderScreen(EditDialScreenView, { watchFaces });
  expect(getScreenText()).toBe('MINE | Face 21');
  // With a single face the card gets no delete handler and so draws no badge.
  expect(screen.queryByLabelText(/Delete/)).toBeNull();
});
