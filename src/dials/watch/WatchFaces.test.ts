/*
 * Checks how the state follows what either watch model reports. A test creates the watch faces on
 * a mocked watch, then emits an app event or reads again, and compares the resulting state.
 * Details of store faces on the second model come from the mocked cloud batch. Events start work
 * that nobody awaits, so the tests wait for updates before they compare.
 */
import { mockRequest } from '../../cloud/testing';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { phone } from '../../platform/phone';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  SECOND_MODEL_WATCH,
  StoreScreen,
  testDynamics,
  waitForUpdates,
} from '../testing';
import { WatchFaces } from './WatchFaces';

jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * Gives records for positive IDs and skips the custom face: "21,-1,35" returns those of 21 and 35.
 */
const getDialBatch = mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .flatMap((id) => (Number(id) > 0 ? createFaceRecord(Number(id)) : [])),
);

const emitChange = async (event: Partial<ChangeDiaEvent>) => {
  appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', ...event });
  await waitForUpdates();
};

it('shows the watch faces of the second model, and follows changes on the watch', async () => {
  // The index 2 counts from zero after the repeated 21 is dropped. In 21, -1, 35 it means 35,
  // whereas in the raw list it would mean -1.
  const { watchFaces } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids: ['21', '21', '-1', '35'], selectDial: 2 },
  });
  const getShownNames = () => watchFaces.state.faces.map(({ dialName }) => dialName);
  expect(getShownNames()).toEqual(['Face 21', 'Custom', 'Face 35']);
  expect(watchFaces.state.activeId).toBe('35');

  await emitChange({ result: '1', battery: 2, value: '35,21,' });
  expect(getShownNames()).toEqual(['Face 35', 'Face 21']);
  expect(watchFaces.state).toMatchObject({ activeId: '21', capacity: 8 });

  // The details of 40 aren't known yet, so the event also leads to a cloud request, and the name
  // shows once that has answered.
  await emitChange({ result: 2, battery: 3, value: '35,21,40,' });
  expect(getShownNames()).toEqual(['Face 35', 'Face 21', 'Face 40']);
  await emitChange({ result: 0, battery: 0, value: '' });
  expect(watchFaces.state).toMatchObject({ ids: [], activeId: '', faces: [] });
});

it("leaves out watch faces that the cloud doesn't know, and fails", async () => {
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
  sendCommand.mockResolvedValue({
    totalDial: 3,
    selectDial: 2,
    supportMaxDialsNum: 8,
    ids: ['21', '22', '23'],
  });
  // Face 22 is missing here. The records are stored before the request throws, so 21 and 23 show
  // despite the failure.
  getDialBatch.mockResolvedValueOnce([createFaceRecord(21), createFaceRecord(23)]);
  await watchFaces.readFromWatch();
  await expect(watchFaces.requestFaceDetails()).rejects.toThrow();
  expect(watchFaces.state.faces.map(({ id }) => id)).toEqual(['21', '23']);
});

it('reads the watch faces again after each connection', async () => {
  const { watchFaces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids: ['21', '22'] },
  });
  sendCommand.mockResolvedValue({ totalDial: 2, selectDial: 1, supportMaxDialsNum: 8, ids: ['21', '40'] });
  appEvents.emit('ConnectEvent', { mac: SECOND_MODEL_WATCH.mac.toUpperCase(), connected: true });
  await waitForUpdates();
  expect(watchFaces.state.activeId).toBe('40');
  expect(watchFaces.state.faces.map(({ id }) => id)).toEqual(['21', '40']);
});

it('has the built-in watch faces before the first watch model responds', () => {
  const faces = new WatchFaces(new StoreScreen({}), FIRST_MODEL_WATCH, testDynamics);
  expect(['1', '4', '5'].map((id) => faces.has(id))).toEqual([true, true, false]);
});

// A slot pair holds the active slot and the store face's ID, each as a number or a string. Slot 5
// activates the custom face while 120 stays installed, and slot 6 without a store face leaves none
// active.
it.each([
  ['[3, "0"]', '3', false],
  ['[6, "120"]', '120', true],
  ['[5, "120"]', '-1', true],
  ['["6", 0]', '', false],
])(
  'reads the slots %s of the first watch model as the watch face "%s"',
  async (slot, activeId, hasStoreFace) => {
    const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot });
    expect([watchFaces.state.activeId, watchFaces.has('120'), watchFaces.has('2')]).toEqual([
      activeId,
      hasStoreFace,
      true,
    ]);
    expect(watchFaces.state.faces).toHaveLength(4);
  },
);

// Android reports the change in `battery` and `status`, iOS in `currentDialId` and `dialId`. The
// other two fields hold different numbers, so reading the wrong pair fails the test.
it.each([
  ['android', { battery: '6', status: '120', currentDialId: 1, dialId: 7 }],
  ['ios', { currentDialId: 6, dialId: 120, battery: 1, status: 7 }],
] as const)('follows changes on the first watch model with %s', async (os, event) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  const { watchFaces } = await createWatchFaces(FIRST_MODEL_WATCH, {});
  await emitChange(event);
  expect(watchFaces.state).toMatchObject({ activeId: '120', ids: ['1', '2', '3', '4', '120'] });
  osMock.restore();
});
