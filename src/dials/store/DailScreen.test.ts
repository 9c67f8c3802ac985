/*
 * Tests the store screen from opening to closing, with the cloud and the native device calls
 * mocked. The setup describes a connected watch with two faces, and single tests override one
 * answer to simulate a lost connection, a silent watch or a cloud error. Most of them use
 * openScreen, then compare the visible text, the opened screens or what the callback received.
 * Fake timers let timeouts pass without waiting.
 */
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { advanceTime, enterText, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { appEvents } from '../../platform/events';
import { Iot } from '../../platform/native/Iot';
import {
  createFaceRecord,
  FIRST_MODEL_WATCH,
  getOpenedScreens,
  getShownImages,
  SECOND_MODEL_WATCH,
} from '../testing';
import { DailScreenView } from './DailScreenView';

jest.mock('../../cloud/VmWatchFetchAccess');

/**
 * Sport appears twice with Art in between, so the tests can tell grouping by style from merely
 * keeping the order of the records.
 */
const getAllDials = mockRequest('_onGetAllDials', () => ({
  list: [
    createFaceRecord(11, { style: 'Sport' }),
    createFaceRecord(12, { style: 'Art' }),
    createFaceRecord(13, { style: 'Sport' }),
  ],
}));
mockRequest('_onGetCustomDial', () => ({ list: [] }));
/**
 * Returns 21 before 22, the reverse of the order on the watch, so a test can show that the watch's
 * order wins.
 */
const getDialBatch = mockRequest('_onGetDialBatch', () => [createFaceRecord(21), createFaceRecord(22)]);

const RETRY = 'Operation failed. Please try again.';
const STORE_SECTIONS = 'Sport | More | Face 11 | Face 13 | Art | More | Face 12';

// Sets the working defaults again before each test, because some tests replace them for longer
// than one call.
beforeEach(() => {
  jest.useFakeTimers();
  startUserSession();
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  const list = { totalDial: 2, selectDial: 0, supportMaxDialsNum: 8, ids: ['22', '21'] };
  jest.spyOn(Iot.devicesManager, 'commandDialsOrder').mockResolvedValue(list);
  // This call fails by default, and the store is still expected to load for both watch models.
  jest.spyOn(Iot.devicesManager, 'getDialChangeData').mockRejectedValue({ code: '10' });
});

/**
 * Lets the first load settle before it returns, so tests see its outcome. The callback is new for
 * each screen and holds no earlier calls.
 */
async function openScreen(watch: typeof FIRST_MODEL_WATCH | typeof SECOND_MODEL_WATCH) {
  const callback = jest.fn();
  const navigation = renderScreen(DailScreenView, { ...watch, callback });
  await advanceTime();
  return { navigation, callback };
}

it("groups the store by style, and returns the watch's faces in their order when it closes", async () => {
  const { callback } = await openScreen(SECOND_MODEL_WATCH);
  expect(getScreenText()).toBe(
    `Dial gallery | Mine | More | Face 22 | Face 21 | Custom | More | Custom | ${STORE_SECTIONS}`,
  );
  const { pid } = SECOND_MODEL_WATCH;
  expect(getAllDials).toHaveBeenCalledWith(expect.objectContaining({ pid, region: 'en-US' }));
  expect(getShownImages()).toEqual([22, 21, 11, 13, 12].map((id) => `http://cloud/${id}.png`));
  // React Native for browsers adds a `feFlood` to each coloured image. Here, that's only the time on the custom watch
  // face. The images of the other watch faces already contain the time.
  expect(document.querySelectorAll('feFlood')).toHaveLength(1);
  // Unmounting is what makes the screen report its faces, so the callback can only be checked
  // after this.
  cleanup();
  expect(callback.mock.calls[0]?.[0]?.map(({ id }: { id: string }) => id)).toEqual(['22', '21']);
});

// The custom tile and the button next to its heading open the same editor. For a face, the related
// faces are those of its own section, not of the whole store.
it('opens what the user taps', async () => {
  const { navigation } = await openScreen(SECOND_MODEL_WATCH);
  await tap('Face 21', 'Face 13', 'Custom', 'More: Mine', 'More: Custom', 'More: Art');
  expect(getOpenedScreens(navigation)).toEqual([
    'dialDetailScreen | Face 21 | Face 22, Face 21',
    'dialDetailScreen | Face 13 | Face 11, Face 13',
    'CustomDial',
    'MyDialScreen',
    'CustomDial',
    'dialMoreScreen | Art',
  ]);
});

// Suggestions are the style titles of the loaded store. Cancelling must open nothing, so four
// openings of the search lead to three results. Each search also closes the panel, which is why it
// can be opened again.
it('searches for the suggestion that the user taps, or for the text that they enter', async () => {
  const { navigation } = await openScreen(SECOND_MODEL_WATCH);
  await tap('Search watch faces');
  expect(getScreenText()).toBe(' | Cancel | Sport | Art');
  await tap('Cancel', 'Search watch faces', 'Art', 'Search watch faces');
  await enterText('waves');
  fireEvent.keyDown(screen.getByRole('textbox'), { key: 'Enter' });
  await tap('Search watch faces');
  await enterText('moon');
  // The text field has the same label, so the selector keeps only buttons. The last of them is the
  // one in the search panel.
  const searchButtons = screen.getAllByLabelText('Search watch faces', { selector: '[role=button]' });
  fireEvent.click(searchButtons.at(-1) as HTMLElement);
  expect(getOpenedScreens(navigation)).toEqual([
    'DialsSearchResult | Art',
    'DialsSearchResult | waves',
    'DialsSearchResult | moon',
  ]);
});

it('opens without a connection to the first watch model', async () => {
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
  await openScreen(FIRST_MODEL_WATCH);
  // Each section shows only three watch faces.
  expect(getScreenText()).toBe(
    `Dial gallery | Default | More | Dial + Activity | Widgets | Type | Custom | More | Custom | ${STORE_SECTIONS}`,
  );
});

// The watch reports 22 and 21 but the cloud describes only 21, which counts as a failure of the
// whole load. The store's faces are then never requested, and the callback gets undefined because
// no sections were loaded.
it("shows an error if the cloud doesn't know a watch face on the watch", async () => {
  getDialBatch.mockResolvedValueOnce([createFaceRecord(21)]);
  const { callback } = await openScreen(SECOND_MODEL_WATCH);
  expect(getScreenText()).toBe(`Dial gallery | ${RETRY} | Network error`);
  expect(getAllDials).not.toHaveBeenCalled();
  cleanup();
  expect(callback).toHaveBeenCalledWith(undefined);
});

it('loads automatically once the second watch model is connected', async () => {
  // Only the first check fails, so the load that the event starts finds the watch connected.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValueOnce(false);
  await openScreen(SECOND_MODEL_WATCH);
  expect(getScreenText()).toMatch(/^Dial gallery \| Please connect the device first/);
  // The screen reacts to this event only if it has no sections and isn't loading, so the first
  // attempt must have ended by now.
  act(() => appEvents.emit('ConnectEvent', { mac: SECOND_MODEL_WATCH.mac, connected: true }));
  await advanceTime();
  expect(getScreenText()).toContain(STORE_SECTIONS);
});

it("shows an error if the watch doesn't respond, and can then load again", async () => {
  // A promise that never settles stands for a silent watch. It is used once, so the retry gets the
  // normal list.
  jest.mocked(Iot.devicesManager.commandDialsOrder).mockReturnValueOnce(new Promise(() => {}));
  await openScreen(SECOND_MODEL_WATCH);
  // Loading must still be going on here and must have ended 2 seconds later, so the timeout has to
  // fall between the two checks.
  await advanceTime(13_000);
  expect(getScreenText()).toContain('(loading) | Loading...');
  await advanceTime(2000);
  expect(getScreenText()).toBe(`Dial gallery | ${RETRY} | Other errors`);
  await tap(RETRY);
  expect(getScreenText()).toContain(STORE_SECTIONS);
});

// Both cases fail with the same message, so only the code makes the difference: 1004 ends the
// session, navigates once and shows the sign-in text, while 500 shows the cloud's message and
// stays.
it.each([
  [1004, 'Account information has expired. Please sign in again.', true],
  [500, 'not now', false],
] as const)(
  'ends the session only if the store responds with 1004: %i',
  async (code, text, isSessionEnded) => {
    jest.spyOn(Iot.devicesManager, 'disConnectAllDevice').mockResolvedValue(undefined);
    jest.spyOn(Iot.devicesManager, 'onDestory').mockResolvedValue(undefined);
    getAllDials.mockRejectedValueOnce(new CloudFailure({ code, message: 'not now' }));
    const { navigation } = await openScreen(FIRST_MODEL_WATCH);
    expect(getCurrentSession().hasEnded).toBe(isSessionEnded);
    expect(navigation.navigate).toHaveBeenCalledTimes(isSessionEnded ? 1 : 0);
    // The first watch model loads without its faces being read, so the custom section stays
    // visible above the error. A string passed to toMatch is compared as plain text, so the bars
    // and dots are literal.
    expect(getScreenText()).toMatch(`| Custom | ${RETRY} | ${text}`);
    // The 1004 case has ended the session, so a new one is started before the retry. The rejection
    // applied to one request only, and the store now loads.
    startUserSession();
    await tap(RETRY);
    expect(getScreenText()).toContain(STORE_SECTIONS);
    expect(getScreenText()).not.toContain(RETRY);
  },
);
