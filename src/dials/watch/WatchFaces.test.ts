import { callCloud } from '../../cloud/callCloud';
import type { ChangeDiaEvent } from '../../platform/eventPayloads';
import { appEvents } from '../../platform/events';
import { phone } from '../../platform/phone';
import {
  createCloudMock,
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  SECOND_MODEL_WATCH,
  StoreScreen,
  testDynamics,
  waitForUpdates,
} from '../testing';
import { WatchFaces } from './WatchFaces';

jest.mock('../../cloud/callCloud', () => ({
  ...jest.requireActual('../../cloud/callCloud'),
  callCloud: jest.fn(),
}));

const getDialBatch = jest.fn(({ ids }) =>
  ids.split(',').flatMap((id: string) => (Number(id) > 0 ? createFaceRecord(Number(id)) : [])),
);
beforeEach(() =>
  jest.mocked(callCloud).mockImplementation(createCloudMock({ _onGetDialBatch: getDialBatch }) as never),
);

const emitChange = async (event: Partial<ChangeDiaEvent>) => {
  appEvents.emit('ChangeDiaEvent', { category: 'ChangeDiaEvent', ...event });
  await waitForUpdates();
};

it('shows the faces of the second model as the watch has them, its own changes included', async () => {
  const { faces } = await createWatchFaces(SECOND_MODEL_WATCH, {
    list: { ids: ['21', '21', '-1', '35'], selectDial: 2 },
  });
  const getShownNames = () => faces.state.faces.map(({ dialName }) => dialName);
  expect(getShownNames()).toEqual(['Face 21', 'Custom', 'Face 35']);
  expect(faces.state.activeId).toBe('35');

  await emitChange({ result: '1', battery: 2, value: '35,21,' });
  expect(getShownNames()).toEqual(['Face 35', 'Face 21']);
  expect(faces.state).toMatchObject({ activeId: '21', capacity: 8 });

  await emitChange({ result: 2, battery: 3, value: '35,21,40,' });
  expect(getShownNames()).toEqual(['Face 35', 'Face 21', 'Face 40']);
  await emitChange({ result: 0, battery: 0, value: '' });
  expect(faces.state).toMatchObject({ ids: [], activeId: '', faces: [] });
});

it('leaves out a face that the cloud does not know, and says so', async () => {
  const { faces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21'] } });
  sendCommand.mockResolvedValue({
    totalDial: 3,
    selectDial: 2,
    supportMaxDialsNum: 8,
    ids: ['21', '22', '23'],
  });
  getDialBatch.mockReturnValueOnce([createFaceRecord(21), createFaceRecord(23)]);
  await faces.readFromWatch();
  await expect(faces.requestFaceDetails()).rejects.toThrow();
  expect(faces.state.faces.map(({ id }) => id)).toEqual(['21', '23']);
});

it('learns with each connection what the wearer has chosen meanwhile', async () => {
  const { faces, sendCommand } = await createWatchFaces(SECOND_MODEL_WATCH, { list: { ids: ['21', '22'] } });
  sendCommand.mockResolvedValue({ totalDial: 2, selectDial: 1, supportMaxDialsNum: 8, ids: ['21', '40'] });
  appEvents.emit('ConnectEvent', { mac: SECOND_MODEL_WATCH.mac.toUpperCase(), connected: true });
  await waitForUpdates();
  expect(faces.state.activeId).toBe('40');
  expect(faces.state.faces.map(({ id }) => id)).toEqual(['21', '40']);
});

it('knows the built-in faces of the first model before it answers', () => {
  const faces = new WatchFaces(new StoreScreen({}), FIRST_MODEL_WATCH, testDynamics);
  expect(['1', '4', '5'].map((id) => faces.has(id))).toEqual([true, true, false]);
});

it.each([
  ['[3, "0"]', '3', false],
  ['[6, "120"]', '120', true],
  ['[5, "120"]', '-1', true],
  ['["6", 0]', '', false],
])('reads the place %s of the first model as the face "%s"', async (slot, activeId, hasStoreFace) => {
  const { faces } = await createWatchFaces(FIRST_MODEL_WATCH, { slot });
  expect([faces.state.activeId, faces.has('120'), faces.has('2')]).toEqual([activeId, hasStoreFace, true]);
  expect(faces.state.faces).toHaveLength(4);
});

it.each([
  ['android', { battery: '6', status: '120', currentDialId: 1, dialId: 7 }],
  ['ios', { currentDialId: 6, dialId: 120, battery: 1, status: 7 }],
] as const)('follows the first model beside a phone with %s', async (os, event) => {
  const osMock = jest.replaceProperty(phone, 'os', os);
  const { faces } = await createWatchFaces(FIRST_MODEL_WATCH, {});
  await emitChange(event);
  expect(faces.state).toMatchObject({ activeId: '120', ids: ['1', '2', '3', '4', '120'] });
  osMock.restore();
});
