/*
 * Tests the rendered strip by the text on the screen, from the first frame to the state after
 * loading. `setFacesOnWatch` sets what the watch reports, `openStrip` renders the view, and
 * `advanceTime` lets the pending work finish. A check directly after `openStrip` therefore sees
 * placeholders or remembered faces, and a later one sees loaded faces. `cleanup` in the middle of
 * a test unmounts the view, which stores the faces for the next opening.
 */
import { act, cleanup } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../../../app/navigation/screenTesting';
import type { ScreenComponentProps } from '../../../app/navigation/types';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
import { createFaceRecord, SECOND_MODEL_WATCH } from '../../../dials/testing';
import { Iot } from '../../../platform/native/Iot';
import { systemServices } from '../../../platform/systemServices';
import { WatchFaceStripView } from './WatchFaceStripView';

jest.mock('../../../cloud/VmWatchFetchAccess');
mockRequest('_onGetCustomDial', () => ({ list: [] }));
/**
 * Kept in a constant so that a test can make a single request fail.
 */
const requestFaces = mockRequest('_onGetDialBatch', ({ ids }) =>
  String(ids)
    .split(',')
    .map((id) => createFaceRecord(Number(id))),
);

/**
 * Shared by all tests and changed in `beforeEach`, which gives it a new `mac`.
 */
const watch = {
  ...SECOND_MODEL_WATCH,
  color: '02',
  icon: '',
  title: '',
  type: '',
  nickName: '',
  isConnect: true,
};
/**
 * Records the `onClose` callback that the view passes, so a test can act out the return from the
 * store.
 */
const openStore = jest.fn<void, [onClose: () => void]>();

/**
 * Takes `refreshCount` from the route parameters, so `setParams` can change it while the view
 * stays mounted.
 */
function StripScreen({ navigation }: ScreenComponentProps<{ refreshCount: number }>) {
  const { refreshCount } = navigation.params;
  return <WatchFaceStripView watch={watch} refreshCount={refreshCount} onOpenAllFaces={openStore} />;
}

function setFacesOnWatch(...ids: string[]): void {
  const dialsOrder = { totalDial: ids.length, selectDial: 0, supportMaxDialsNum: 8, ids };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(dialsOrder);
}

const openStrip = () => renderScreen(StripScreen, { refreshCount: 0 });

let watchCount = 0;

beforeEach(() => {
  jest.useFakeTimers();
  // The app keeps the watch faces of each watch, so each test uses another watch.
  watchCount++;
  // The first test gets "watch 1", the second "watch 2". With a fixed address, the placeholders
  // expected in the first frame would depend on the order of the tests.
  watch.mac = `watch ${watchCount}`;
});

it('shows known watch faces while offline', async () => {
  const onlineSpy = jest.spyOn(systemServices, 'onBackOnline');
  setFacesOnWatch('21', '22');
  openStrip();
  // Nothing is remembered for this watch yet, so the three default faces fill the strip.
  expect(getScreenText()).toBe('Dial gallery | More | Echo | Radio | Mono Dial');
  await advanceTime();
  expect(getScreenText()).toBe('Dial gallery | More | Face 21 | Face 22');
  cleanup();

  // Fails only once, so the request after the return of the network succeeds without further
  // setup.
  requestFaces.mockRejectedValueOnce(new CloudFailure({ message: 'no network' }));
  setFacesOnWatch('22', '40', '21');
  openStrip();
  expect(getScreenText()).toBe('Dial gallery | More | Face 21 | Face 22');
  await advanceTime();
  // The order already comes from the watch, while face 40 is missing because its details couldn't
  // be loaded.
  expect(getScreenText()).toBe('Dial gallery | More | Face 22 | Face 21');
  await act(async () => onlineSpy.mock.lastCall?.[0]());
  await advanceTime();
  expect(getScreenText()).toBe('Dial gallery | More | Face 22 | Face 40 | Face 21');
});

it('loads the watch faces again when the user refreshes the tab or returns from the store', async () => {
  setFacesOnWatch('21');
  const { setParams } = openStrip();
  await advanceTime();
  setFacesOnWatch('22');
  // A changed count is the signal to load again, as when the user refreshes the tab.
  await act(async () => setParams({ refreshCount: 1 }));
  await advanceTime();
  expect(getScreenText()).toBe('Dial gallery | More | Face 22');

  // Opens the mocked store, which receives the callback that is called below.
  await tap('More');
  setFacesOnWatch('23');
  await act(async () => openStore.mock.lastCall?.[0]());
  await advanceTime();
  expect(getScreenText()).toBe('Dial gallery | More | Face 23');
});

it("doesn't show a previous user's custom watch face while the cloud is slow", async () => {
  mockRequest('_onGetCustomDial', () => ({ list: [createFaceRecord(77, { customIndex: 999 })] }));
  setFacesOnWatch('-1', '21');
  openStrip();
  await advanceTime();
  expect(getScreenText()).toBe('Dial gallery | More | Custom | Face 21');
  expect(document.body.innerHTML).toContain('http://cloud/77.png');
  cleanup();
  openStrip();
  // Only the custom face is held back in the first frame. Face 21 is remembered and appears at
  // once.
  expect(getScreenText()).toBe('Dial gallery | More | Face 21');
  await advanceTime();
  // The custom face returns once the cloud has answered for the current user.
  expect(getScreenText()).toBe('Dial gallery | More | Custom | Face 21');
});
