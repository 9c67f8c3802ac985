/*
 * Checks which faces a strip shows when the watch answers but the cloud doesn't. The second strip
 * starts from what the first one left behind, so the order of the two links matters.
 */
import { callCloud } from '../../../cloud/callCloud';
import { cloudWith, faceRecord, look, SECOND, settle } from '../../../dials/testing';
import { Iot } from '../../../platform/native/Iot';
import { systemServices } from '../../../platform/systemServices';
import { FaceStrip } from './FaceStrip';

jest.mock('../../../cloud/callCloud', () => ({
  ...jest.requireActual('../../../cloud/callCloud'),
  callCloud: jest.fn(),
}));

async function link(ids: string[]) {
  const onWatch = { totalDial: ids.length, selectDial: 0, supportMaxDialsNum: 8, ids };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(onWatch);
  const strip = new FaceStrip(SECOND, look);
  strip.onMount();
  const shown = () => strip.faces.state.faces.map(({ dialName }) => dialName);
  // Read before the watch is asked, so it holds only what was known from earlier.
  const atFirst = shown();
  await strip._onGetDeviceDials();
  return { strip, atFirst, shown };
}

it('shows what it knows of the watch when that links without the cloud, and the rest with the network', async () => {
  const networks = jest.spyOn(systemServices, 'onBackOnline');
  const _onGetDialBatch = ({ ids }: Record<string, unknown>) =>
    String(ids)
      .split(',')
      .map((id) => faceRecord(Number(id)));
  const setNetwork = (isThere: boolean) =>
    jest.mocked(callCloud).mockImplementation(cloudWith(isThere ? { _onGetDialBatch } : {}) as never);

  setNetwork(true);
  const first = await link(['21', '22']);
  expect(first.shown()).toEqual(['Face 21', 'Face 22']);
  first.strip.onUnmount();

  setNetwork(false);
  // Face 40 has no known record and can't be fetched now, so it is left out. The others change to
  // the watch's order, from 21, 22 to 22, 21.
  const second = await link(['22', '40', '21']);
  expect(second.atFirst).toEqual(['Face 21', 'Face 22']);
  expect(second.shown()).toEqual(['Face 22', 'Face 21']);
  setNetwork(true);
  // Runs the callback registered last, as if the network had just returned. Face 40 must then take
  // its place in the middle.
  networks.mock.lastCall?.[0]();
  await settle();
  expect(second.shown()).toEqual(['Face 22', 'Face 40', 'Face 21']);
  second.strip.onUnmount();
});
