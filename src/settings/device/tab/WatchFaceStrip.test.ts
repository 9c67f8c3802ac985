/*
 * Tests the memory of `WatchFaceStrip` without rendering anything. `connectWatch` plays the watch
 * and records the names before and after loading, which separates remembered faces from loaded
 * ones. Unmounting a strip stores its faces, so each test unmounts one strip before it creates the
 * next. Both tests use the same watch, so the memory also lasts from one test to the next.
 */
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { createFaceRecord, SECOND_MODEL_WATCH, testDynamics, waitForUpdates } from '../../../dials/testing';
import { Iot } from '../../../platform/native/Iot';
import { systemServices } from '../../../platform/systemServices';
import { WatchFaceStrip } from './WatchFaceStrip';

jest.mock('../../../cloud/VmWatchFetchAccess');
mockRequest('_onGetCustomDial', () => ({ list: [] }));

async function connectWatch(ids: string[]) {
  const dialsOrder = { totalDial: ids.length, selectDial: 0, supportMaxDialsNum: 8, ids };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(dialsOrder);
  const strip = new WatchFaceStrip(SECOND_MODEL_WATCH, testDynamics);
  strip.onMount();
  const getShownNames = () => strip.watchFaces.state.faces.map(({ dialName }) => dialName);
  // Must be read before the load below, while the strip still has only the remembered faces.
  const initialNames = getShownNames();
  await strip._onGetDeviceDials();
  return { strip, initialNames, getShownNames };
}

it('shows known watch faces while offline', async () => {
  const onlineSpy = jest.spyOn(systemServices, 'onBackOnline');
  let isOnline = true;
  mockRequest('_onGetDialBatch', ({ ids }) => {
    if (!isOnline) throw new CloudFailure({ message: 'no network' });
    // The ids arrive as one text, such as "21,22", and each becomes a record of its own.
    return String(ids)
      .split(',')
      .map((id) => createFaceRecord(Number(id)));
  });
  const first = await connectWatch(['21', '22']);
  expect(first.getShownNames()).toEqual(['Face 21', 'Face 22']);
  first.strip.onUnmount();

  isOnline = false;
  const second = await connectWatch(['22', '40', '21']);
  expect(second.initialNames).toEqual(['Face 21', 'Face 22']);
  // The new order of the watch applies even offline. Face 40 was never loaded, so it is left out
  // until its details arrive.
  expect(second.getShownNames()).toEqual(['Face 22', 'Face 21']);
  isOnline = true;
  // Calls the listener that was registered last, which is that of the second strip, as if the
  // network had returned.
  onlineSpy.mock.lastCall?.[0]();
  await waitForUpdates();
  expect(second.getShownNames()).toEqual(['Face 22', 'Face 40', 'Face 21']);
  second.strip.onUnmount();
});

it("doesn't show a previous user's custom watch face while the cloud is slow", async () => {
  mockRequest('_onGetCustomDial', () => ({ list: [createFaceRecord(77, { customIndex: 999 })] }));
  const { strip } = await connectWatch(['-1']);
  expect(strip.watchFaces.state.faces).toMatchObject([{ id: '-1', icon: 'http://cloud/77.png' }]);
  strip.onUnmount();

  // Neither mounted nor loaded, so its faces can come only from what the first strip left behind.
  const nextStrip = new WatchFaceStrip(SECOND_MODEL_WATCH, testDynamics);
  // The device tab hides the custom watch face until the cloud has sent its `serverId`.
  expect(nextStrip.watchFaces.state.faces).toMatchObject([{ id: '-1', serverId: undefined }]);
  nextStrip.onUnmount();
});
