/*
 * Runs the sport screens and their models against an in-memory cloud and a mocked watch, with fake
 * timers. The mocked requests read and write `cloud.order`, the spy on `setCommonSportsType`
 * writes `watchSports`, and the tests compare both with what the screen shows. Some tests render a
 * view and act through taps and keys, while others create a model alone to inspect its draft and
 * sections. Nothing delayed completes until a test advances the time, which lets tests act in the
 * middle of a save. `beforeEach` resets both stores.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, screen } from '@testing-library/react';
import { advanceTime, enterText, getScreenText, renderScreen, tap } from '../../app/navigation/screenTesting';
import { createTestNavigation } from '../../app/navigation/testing';
import { onToast } from '../../app/widgets/testing';
import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { getCurrentSession, startUserSession } from '../../cloud/UserSession';
import { WatchAppearanceType } from '../../device/enumerations';
import {
  createDefaultCatalogue,
  createUserSportLists,
  SelectDisplayType,
  type SportListItem,
} from '../../device/sportCatalogue';
import { LOGIN_INFO } from '../../device/testing';
import * as confirmDialog from '../../platform/confirmDialog';
import { Iot } from '../../platform/native/Iot';
import { filterSections } from './commonSports';
import { getSportName } from './SportRow';
import { SportsListScreen } from './SportsListScreen';
import { SportsListScreenView } from './SportsListScreenView';
import { SportsListSearchScreenView } from './SportsListSearchScreenView';

const cloud = {
  isReachable: true,
  delay: 10,
  order: [] as SportTypeOrderItem[],
  async respond<Data>(data: Data) {
    // Reachability is read before the delay, so changing it later doesn't affect a request that is
    // already under way.
    const succeeds = this.isReachable;
    await new Promise((resolve) => setTimeout(resolve, this.delay));
    if (!succeeds) throw new CloudFailure({ code: 0, message: '' });
    return data;
  },
};

jest.mock('../../cloud/VmWatchFetchAccess');
mockRequest('_onGetSportsListSequence', () => cloud.respond(cloud.order));
// A reachable cloud stores the order as soon as the request arrives, and only the response is
// delayed. An unreachable one keeps the old order and rejects.
mockRequest('_onSetSportsListSequence', ({ sportTypes }) => {
  if (cloud.isReachable) cloud.order = sportTypes;
  return cloud.respond(null);
});

/**
 * Codes that the watch receives for sports which the cloud identifies by text keys, such as 2 for
 * 'outdoor_running'.
 */
const RUN = 2;
const YOGA = 15;
const BOXING = 33;
const KICKBOXING = 53;

const createOrderItem = (sportType: string, sectionIndex: number, listIndex: number): SportTypeOrderItem => ({
  sportType,
  sectionIndex,
  listIndex,
  selectStyle: sectionIndex === 0 ? SelectDisplayType.normal : SelectDisplayType.delete,
});

/**
 * Holds either the text 'as before' or the last codes sent, so an untouched watch differs from one
 * that was sent an empty list.
 */
let watchSports: unknown;
/**
 * One second covers the default cloud delay of 10 ms, but not the slow responses that some tests
 * set up, which need a longer advance.
 */
const waitForUpdates = () => jest.advanceTimersByTimeAsync(1000);
const getCloudSports = () => cloud.order.map(({ sportType }) => sportType);

/**
 * The default model hides kickboxing, so tests that add this sport on the sports list screen need
 * `square2`.
 */
async function openScreen(pid: string = WatchAppearanceType.square1): Promise<void> {
  renderScreen(SportsListScreenView, { mac: 'aa', pid, loginInfo: LOGIN_INFO });
  await advanceTime();
}

/** Returns the common sports on the screen. */
const getShownSports = () => getScreenText().match(/.*(?:displayed|Common sports) \| (.*?) \| Fitness/)?.[1];

/** Moves a common sport up or down by one row for each key, and drops it there. */
function moveSport(name: string, ...keys: ('ArrowUp' | 'ArrowDown')[]): void {
  const handle = screen.getByLabelText(name, { selector: '[role=slider]' });
  for (const key of [...keys, 'Enter']) fireEvent.keyDown(handle, { key });
}

/** Creates the model of the screen without its view. */
async function createModel(pid: string = WatchAppearanceType.square1) {
  const navigation = createTestNavigation({ mac: 'aa', pid, loginInfo: LOGIN_INFO });
  const model = new SportsListScreen(navigation);
  // Mounting puts `editSport` into the navigation parameters and starts loading, so `pressEdit`
  // does nothing before this call.
  model.onMount();
  await waitForUpdates();
  const pressEdit = async () => {
    // The header button calls the same callback. Depending on the state of the model, it loads the
    // sports, starts editing or saves the draft.
    (navigation.params as { editSport?: () => void }).editSport?.();
    await waitForUpdates();
  };
  return { model, navigation, pressEdit, getCommonSports: () => model.state.sections?.[0]?.data[0] ?? [] };
}

const getKeys = (sports: readonly SportListItem[] = []) => sports.map(({ key }) => key);

beforeEach(async () => {
  // Must come before any request, because the delays of the cloud would otherwise use real timers.
  jest.useFakeTimers();
  startUserSession();
  await AsyncStorage.clear();
  Object.assign(cloud, { isReachable: true, delay: 10 });
  // Four entries describe three sports, since 'YOGA' and 'yoga' differ only in case. The first of
  // them determines the position, so the screen shows Outdoor run, Yoga, Boxing.
  cloud.order = [
    createOrderItem('outdoor_running', 0, 0),
    createOrderItem('YOGA', 1, 9),
    createOrderItem('boxing', 1, 10),
    createOrderItem('yoga', 1, 9),
  ];
  watchSports = 'as before';
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  // By default the watch accepts each list at once. Tests replace this for a single call or for
  // all calls to simulate slow, failing or silent watches.
  jest.spyOn(Iot.devicesManager, 'setCommonSportsType').mockImplementation(async (_mac, codes) => {
    watchSports = codes;
  });
});

it('shows each common sport once and saves the order after the last drag', async () => {
  await openScreen();
  expect(getShownSports()).toBe('Outdoor run | Yoga | Boxing');
  // The phone and the watch respond more slowly to the first change than to the second one.
  const wait = () => new Promise((resolve) => setTimeout(resolve, 300));
  // Only the first call waits 300 ms. Without ordered saving, the first list could reach the watch
  // after the second one and replace it.
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockImplementationOnce(() => wait().then(() => true));
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockImplementationOnce(async (_mac, codes) => {
    await wait();
    watchSports = codes;
  });
  // Run, Yoga, Boxing becomes Yoga, Run, Boxing after the first drag. Moving Boxing up twice then
  // gives Boxing, Yoga, Run, which are the codes 33, 15, 2.
  moveSport('Outdoor run', 'ArrowDown');
  moveSport('Boxing', 'ArrowUp', 'ArrowUp');
  await advanceTime();
  expect(getScreenText()).toMatch(/ \| Setting successful$/);
  expect(watchSports).toEqual([BOXING, YOGA, RUN]);
  expect(getCloudSports()).toEqual(['boxing', 'yoga', 'outdoor_running']);
});

it('keeps the new order even if the cloud and the watch respond slowly', async () => {
  const { model, getCommonSports } = await createModel();
  cloud.delay = 5000;
  const respondSlowly = () => new Promise<void>((resolve) => setTimeout(resolve, 14_000));
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockImplementation(respondSlowly);
  const reorderedSports = [...getCommonSports()].reverse();
  // Not awaited, because the save can finish only once the timers advance below. The cloud takes 5
  // s and then the watch 14 s, so 19 of the 20 seconds are needed.
  void model.saveSports(reorderedSports);
  await jest.advanceTimersByTimeAsync(20_000);
  expect(getKeys(getCommonSports())).toEqual(getKeys(reorderedSports));
});

it.each<[string, () => void]>([
  [
    'the user signs out',
    () => {
      getCurrentSession().end();
      // The logout also disconnects the watch.
      jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
    },
  ],
  ['another user signs in', startUserSession],
  [
    'another user without a watch signs in',
    () => {
      startUserSession();
      jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false);
    },
  ],
])('saves nothing and shows no message if %s while the sports are being saved', async (_, changeUser) => {
  // A save assigns a new array to `cloud.order` instead of changing this one, so the reference
  // keeps the old content for the comparison.
  const cloudOrder = cloud.order;
  await openScreen();
  moveSport('Boxing', 'ArrowUp');
  moveSport('Boxing', 'ArrowUp');
  // No time has passed since the moves, so the saves are still pending when the user changes.
  changeUser();
  await advanceTime();
  // Matches the messages for success, for failure and for a watch that isn't connected, so none of
  // them may appear.
  expect(getScreenText()).not.toMatch(/Setting|connect/);
  expect([watchSports, cloud.order]).toEqual(['as before', cloudOrder]);
});

it("saves no changes before the user's sports have been loaded", async () => {
  const cloudOrder = cloud.order;
  cloud.isReachable = false;
  const { model, pressEdit } = await createModel();
  // With the cloud reachable again, only the model's own check for loaded sports can stop the
  // save. It returns false without waiting, so no timers have to advance.
  cloud.isReachable = true;
  await model.saveSports(createDefaultCatalogue()[0]?.data[0] ?? []);
  expect([watchSports, cloud.order]).toEqual(['as before', cloudOrder]);
  // Without loaded sections, the edit button retries loading instead of starting a draft, hence
  // the undefined draft below.
  await pressEdit();
  expect(model.state).toMatchObject({ hasLoadError: false, draft: undefined });
  expect(getKeys(model.state.sections?.[0]?.data[0])).toContain('yoga');
});

it("shows an error if the cloud returns an unknown sport, and does not overwrite the user's sports", async () => {
  cloud.order.push(createOrderItem('moon_walking', 8, 0));
  const cloudOrder = cloud.order;
  await openScreen();
  // Nothing has loaded, so this button loads again and meets the same unknown sport.
  await tap('Sports list');
  expect(getScreenText()).toBe('Sports list | Network error | Server error');
  expect([watchSports, cloud.order]).toEqual(['as before', cloudOrder]);
  // Works on the original array because nothing was saved. With the unknown sport gone, tapping
  // the error text loads the list.
  cloud.order.pop();
  await tap('Network error');
  expect(getShownSports()).toBe('Outdoor run | Yoga | Boxing');
});

it.each<[string, () => void]>([
  [
    'the watch is not connected',
    () => jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false),
  ],
  [
    'the cloud is unreachable',
    () => {
      cloud.isReachable = false;
    },
  ],
])('changes the sports neither on the watch nor in the cloud if %s', async (_, causeFailure) => {
  const { model, getCommonSports } = await createModel();
  const previousSports = getCommonSports();
  causeFailure();
  void model.saveSports([...previousSports].reverse());
  await waitForUpdates();
  expect(watchSports).toBe('as before');
  // The cloud still has both spellings of yoga. Lower case and the set reduce the four keys to
  // outdoor_running, yoga, boxing, and a reversed upload would show up as a different order.
  expect([...new Set(getCloudSports().map((key) => key.toLowerCase()))]).toEqual(getKeys(previousSports));
  expect(getCommonSports()).toEqual(previousSports);
});

it('keeps changes if the watch rejects them or does not respond, and those that the user makes during saving', async () => {
  const { model, navigation, pressEdit, getCommonSports } = await createModel(WatchAppearanceType.square2);
  const addSport = (key: string) => {
    // Skips the common sports in the first section and looks only in the categories. A key that
    // isn't there toggles nothing.
    const categorySports = model.state.draft?.slice(1).flatMap(({ data }) => data[0]) ?? [];
    for (const sport of categorySports.filter((categorySport) => categorySport.key === key))
      model.toggleSport(sport);
  };
  await pressEdit();
  addSport('kickboxing');
  // The first save is rejected and the second never settles, so only the timeout in
  // `saveCommonSports` can end it. Both replace the default mock for one call, which leaves
  // `watchSports` untouched.
  jest
    .mocked(Iot.devicesManager.setCommonSportsType)
    .mockRejectedValueOnce(new Error())
    .mockReturnValueOnce(new Promise(() => {}));
  for (const _ of ['rejected', 'no response']) {
    await pressEdit();
    await jest.advanceTimersByTimeAsync(15_000);
    expect(model.state.draft).toBeDefined();
  }
  expect(watchSports).toBe('as before');

  (navigation.params as { editSport?: () => void }).editSport?.();
  // After 5 ms the cloud, which needs 10 ms, hasn't responded yet, so the next sport is added
  // while the save is running.
  await jest.advanceTimersByTimeAsync(5);
  addSport('climb_stairs');
  await waitForUpdates();
  // The save sends the draft as it was at the start, without climb_stairs. The draft has changed
  // since then, so it stays open, and the next press saves the rest.
  expect(watchSports).toEqual([RUN, YOGA, BOXING, KICKBOXING]);
  expect(model.state.draft).toBeDefined();
  await pressEdit();
  expect(getKeys(getCommonSports()).slice(-2)).toEqual(['kickboxing', 'climb_stairs']);
  expect(model.state.draft).toBeUndefined();
});

it('adds and removes sports in a draft, which is saved only after confirmation', async () => {
  await openScreen(WatchAppearanceType.square2);
  await tap('Sports list');
  await enterText('moon', 'Search');
  expect(getScreenText()).toBe('CANCEL | Sports list | moon | No result');
  await enterText('kick', 'Search');
  expect(getScreenText()).toBe('CANCEL | Sports list | kick | Fitness | Kickboxing');
  // The second tap has no effect, because the sport has already been added.
  await tap('Kickboxing', 'Kickboxing');
  await enterText('yoga', 'Search');
  expect(getScreenText()).toBe('CANCEL | Sports list | yoga | Common sports | Yoga | Fitness | Yoga');
  // Yoga is listed twice. The first row belongs to the common sports, and clicking it removes the
  // sport there.
  fireEvent.click(screen.getAllByText('Yoga')[0] as HTMLElement);
  expect(watchSports).toBe('as before');
  await tap('CONFIRM');
  expect(getScreenText()).toMatch(/ \| Setting successful$/);
  expect(watchSports).toEqual([RUN, BOXING, KICKBOXING]);
  expect(getShownSports()).toBe('Outdoor run | Boxing | Kickboxing');

  await tap('Sports list');
  expect(getScreenText()).toContain('CANCEL | Sports list | Search | Common sports | Outdoor run');
  await enterText('yoga', 'Search');
  // Yoga is no longer a common sport, so its only row is the one in its category, and tapping it
  // adds the sport to the draft again.
  await tap('Yoga');
  expect(getScreenText()).toContain('Common sports | Yoga');
  await tap('CANCEL');
  expect(getShownSports()).toBe('Outdoor run | Boxing | Kickboxing');
  expect(watchSports).toEqual([RUN, BOXING, KICKBOXING]);
});

it('adds no more common sports than the watch can store, and asks the user before it discards them', async () => {
  const toasts: string[] = [];
  onToast((text) => toasts.push(text));
  const { model, navigation, pressEdit, getCommonSports } = await createModel(WatchAppearanceType.square2);
  await pressEdit();
  // The draft starts with 3 common sports, so 33 additions reach the limit of 36. Each further
  // attempt shows a toast, which is why the toasts are compared as sets.
  for (const sport of model.state.draft?.[1]?.data[0] ?? []) {
    model.toggleSport(sport);
    await waitForUpdates();
  }
  expect(model.state.draft?.[0]?.data[0]).toHaveLength(36);
  expect(new Set(toasts)).toEqual(new Set(['Add up to 36 sports']));

  const askUser = jest.spyOn(confirmDialog, 'showConfirmDialog').mockResolvedValue(true);
  // Going back with a changed draft asks first. The confirmed answer discards the draft and
  // returns to the 3 saved sports, but leaves the screen open.
  navigation.params.back?.();
  await waitForUpdates();
  expect(askUser).toHaveBeenCalledTimes(1);
  expect([model.state.draft, getCommonSports().length]).toEqual([undefined, 3]);
  expect(navigation.pop).not.toHaveBeenCalled();
});

it('saves the sports that the user has found on the search screen', async () => {
  const onSaved = jest.fn();
  const navigation = renderScreen(SportsListSearchScreenView, {
    sectionDataList: createUserSportLists(cloud.order).allSportList,
    onUpdateSportsListFun: onSaved,
    mac: 'aa',
  });
  await advanceTime();
  await enterText('kick');
  // Only the first confirmation fails. The screen must stay open with the selection, so that the
  // second one can save it.
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockRejectedValueOnce(new Error());
  await tap('Kickboxing', 'CONFIRM');
  expect(getScreenText()).toMatch(/ \| Setting failed$/);
  expect(navigation.pop).not.toHaveBeenCalled();
  await tap('CONFIRM');
  expect(watchSports).toEqual([RUN, YOGA, BOXING, KICKBOXING]);
  expect(getCloudSports()).toEqual(['outdoor_running', 'yoga', 'boxing', 'kickboxing']);
  // The callback receives all sections as its first argument, and the first section holds the
  // common sports.
  expect(getKeys(onSaved.mock.lastCall[0][0].data[0])).toContain('kickboxing');
  expect(navigation.pop).toHaveBeenCalledTimes(1);
});

it('hides sports that the first watch model does not support', async () => {
  // The sport is in the user's list in the cloud, so only the filter by watch model can hide it.
  cloud.order.push(createOrderItem('kickboxing', 1, 48));
  const { getCommonSports, model } = await createModel();
  expect(getKeys(getCommonSports())).not.toContain('kickboxing');
  expect(model.state.sections?.slice(1).flatMap(({ data }) => data[0])).toHaveLength(108);
});

it.each([
  ['Run', ['outdoor_running', 'indoor_running', 'trail_running']],
  ['yoga', ['yoga']],
  ['OUTDOOR CYCLE', ['outdoor_cycling']],
  [' Yoga ', ['yoga']],
  ['Moon walking', []],
])('finds sports by name, regardless of case and outer spaces: %j', (searchText, expected) => {
  const found = filterSections(createDefaultCatalogue(), searchText, getSportName).flatMap(({ data }) =>
    getKeys(data[0]),
  );
  // A sport can be found in several sections, for example among the common sports and in its
  // category, so repeated keys are dropped first.
  expect([...new Set(found)]).toEqual(expected);
});
