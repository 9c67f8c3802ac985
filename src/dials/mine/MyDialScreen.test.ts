/*
 * Opens the list of the user's faces for both watch models, with a mocked cloud and prepared watch
 * data. The tests check which faces are listed and in what order, where a tap leads, what remains
 * when a request fails, and how the custom face's preview follows its design. openScreen has to
 * send the focus event itself, because the model loads nothing before it.
 */
import { act } from '@testing-library/react';
import { advanceTime, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { ConnectDevicePresence } from '../../device/ConnectDevicePresence';
import {
  createFaceRecord,
  createWatchFaces,
  FIRST_MODEL_WATCH,
  getOpenedScreens,
  getShownImages,
  SECOND_MODEL_WATCH,
  showAppImages,
} from '../testing';
import { MyDialScreenView } from './MyDialScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

type WatchData = Parameters<typeof createWatchFaces>[1];

async function openScreen(watch: typeof FIRST_MODEL_WATCH | typeof SECOND_MODEL_WATCH, watchData: WatchData) {
  jest.useFakeTimers();
  // The current watch is set before WatchFaces is created and the screen is drawn, so both find it
  // in place.
  ConnectDevicePresence.getInstance().setCurrentWatch({ ...watch, color: '01' });
  const { watchFaces } = await createWatchFaces(watch, watchData);
  const navigation = renderScreen(MyDialScreenView, { watchFaces });
  await act(async () => navigation.emit('didFocus'));
  // Lets the reading of the watch and the requests that follow it finish before a test looks at
  // the screen.
  await advanceTime();
  return navigation;
}

it("shows the first watch model's own watch faces, and those in the account", async () => {
  mockRequest('_onGetMyDials', () => ({ list: [createFaceRecord(119), createFaceRecord(120)] }));
  mockRequest('_onGetDialDetail', ({ id }) => createFaceRecord(Number(id)));
  // The slot names 120, which is also in the account. It must appear once and in front, so the
  // account's order 119, 120 becomes 120, 119.
  const navigation = await openScreen(FIRST_MODEL_WATCH, { slot: '[6, "120"]' });
  expect(getScreenText()).toBe(
    'MINE | Dial + Activity | Widgets | Type | Square | Custom | Face 120 | Face 119',
  );
  expect(getShownImages()).toEqual(['http://cloud/120.png', 'http://cloud/119.png']);
  // One tap for each way to open a face: a store face goes without related faces, a built-in one
  // takes the whole list along, and the custom one opens the editor.
  await tap('Face 120, Current watch face', 'Type', 'Custom');
  expect(getOpenedScreens(navigation)).toEqual([
    'dialDetailScreen | Face 120',
    'dialDetailScreen | Type | Dial + Activity, Widgets, Type, Square, Custom, Face 120, Face 119',
    'CustomDial',
  ]);
});

it("lets the user edit the second watch model's list", async () => {
  mockRequest('_onGetDialBatch', () => [createFaceRecord(21), createFaceRecord(22)]);
  // The ID -1 is the custom face and keeps its place between the others. The cloud returns 21
  // before 22, but the watch's order counts.
  const navigation = await openScreen(SECOND_MODEL_WATCH, { list: { ids: ['22', '-1', '21'] } });
  expect(getScreenText()).toBe('MINE | Edit | Face 22 | Custom | Face 21');
  await tap('Edit');
  expect(getOpenedScreens(navigation)).toEqual(['editDialScreen']);
});

it("shows only the reason if the installed watch face can't be loaded", async () => {
  mockRequest('_onGetMyDials', () => ({ list: [] }));
  // Only the details of 120 fail. The account's list still loads, though empty, so one message is
  // expected and no tile for 120.
  mockRequest('_onGetDialDetail', () => Promise.reject(new CloudFailure({ message: 'no network' })));
  await openScreen(FIRST_MODEL_WATCH, { slot: '[6, "120"]' });
  expect(getScreenText()).toBe('MINE | Dial + Activity | Widgets | Type | Square | Custom | no network');
});

it('shows the time on the custom watch face in the selected style and position', async () => {
  showAppImages('deviceDialWatchTextStyleIcon3');
  mockRequest('_onGetMyDials', () => ({ list: [] }));
  const { params } = await openScreen(FIRST_MODEL_WATCH, {});
  const { watchFaces } = params;
  // Saves the design with each position in turn and reads where the time is then drawn.
  const tops = [0, 1, 2].map((textPositionIndex) => {
    act(() =>
      watchFaces.saveDesign({ ...watchFaces.state.design, defaultSelectIndex: 2, textPositionIndex }),
    );
    // The space before "top" keeps out properties like margin-top. If no element matches, the
    // result is NaN, and the comparisons at the end fail.
    return Number.parseFloat(document.querySelector<HTMLElement>('[style*=" top:"]')?.style.top ?? '');
  });
  // defaultSelectIndex counts from zero, so index 2 belongs to the icon with number 3.
  expect(document.querySelector('img')?.getAttribute('src')).toBe('deviceDialWatchTextStyleIcon3');
  // These positions are at the top, in the middle and at the bottom.
  const [top = 0, middle = 0, bottom = 0] = tops;
  expect([top < middle, middle < bottom]).toEqual([true, true]);
});
