import { callCloud } from '../../../cloud/callCloud';
import {
  createCloudMock,
  createFaceRecord,
  SECOND_MODEL_WATCH,
  testDynamics,
  waitForUpdates,
} from '../../../dials/testing';
import { Iot } from '../../../platform/native/Iot';
import { systemServices } from '../../../platform/systemServices';
import { WatchFaceStrip } from './WatchFaceStrip';

jest.mock('../../../cloud/callCloud', () => ({
  ...jest.requireActual('../../../cloud/callCloud'),
  callCloud: jest.fn(),
}));

async function connectWatch(ids: string[]) {
  const dialsOrder = { totalDial: ids.length, selectDial: 0, supportMaxDialsNum: 8, ids };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(dialsOrder);
  const strip = new WatchFaceStrip(SECOND_MODEL_WATCH, testDynamics);
  strip.onMount();
  const getShownNames = () => strip.watchFaces.state.faces.map(({ dialName }) => dialName);
  const initialNames = getShownNames();
  await strip._onGetDeviceDials();
  return { strip, initialNames, getShownNames };
}

it('shows known watch faces while offline', async () => {
  const onlineSpy = jest.spyOn(systemServices, 'onBackOnline');
  const _onGetDialBatch = ({ ids }: Record<string, unknown>) =>
    String(ids)
      .split(',')
      .map((id) => createFaceRecord(Number(id)));
  const setOnline = (isOnline: boolean) =>
    jest.mocked(callCloud).mockImplementation(createCloudMock(isOnline ? { _onGetDialBatch } : {}) as never);

  setOnline(true);
  const first = await connectWatch(['21', '22']);
  expect(first.getShownNames()).toEqual(['Face 21', 'Face 22']);
  first.strip.onUnmount();

  setOnline(false);
  const second = await connectWatch(['22', '40', '21']);
  expect(second.initialNames).toEqual(['Face 21', 'Face 22']);
  expect(second.getShownNames()).toEqual(['Face 22', 'Face 21']);
  setOnline(true);
  onlineSpy.mock.lastCall?.[0]();
  await waitForUpdates();
  expect(second.getShownNames()).toEqual(['Face 22', 'Face 40', 'Face 21']);
  second.strip.onUnmount();
});
