import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { mockRequest } from '../../cloud/testing';
import { WatchAppearanceType } from '../../device/enumerations';
import { createDefaultCatalogue, SelectDisplayType, type SportListItem } from '../../device/sportCatalogue';
import { LOGIN_INFO } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { filterSections } from './commonSports';
import { getSportName } from './SportRow';
import { SportsListScreen } from './SportsListScreen';

const cloud = {
  isReachable: true,
  delay: 10,
  order: [] as SportTypeOrderItem[],
  async respond<Data>(data: Data) {
    const succeeds = this.isReachable;
    await new Promise((resolve) => setTimeout(resolve, this.delay));
    if (!succeeds) throw new CloudFailure({ code: 0, message: '' });
    return data;
  },
};

jest.mock('../../cloud/VmWatchFetchAccess');
mockRequest('_onGetSportsListSequence', () => cloud.respond(cloud.order));
mockRequest('_onSetSportsListSequence', ({ sportTypes }) => {
  if (cloud.isReachable) cloud.order = sportTypes;
  return cloud.respond(null);
});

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

let watchSports: unknown;
const waitForUpdates = () => jest.advanceTimersByTimeAsync(1000);
const getCloudSports = () => cloud.order.map(({ sportType }) => sportType);

async function openList(pid: string = WatchAppearanceType.square1) {
  const navigation = createTestNavigation({ mac: 'aa', pid, loginInfo: LOGIN_INFO });
  const screen = new SportsListScreen(navigation);
  screen.onMount();
  await waitForUpdates();
  const pressEdit = async () => {
    (navigation.params as { editSport?: () => void }).editSport?.();
    await waitForUpdates();
  };
  return { screen, navigation, pressEdit, getCommonSports: () => screen.state.sections?.[0]?.data[0] ?? [] };
}

const getKeys = (sports: readonly SportListItem[] = []) => sports.map(({ key }) => key);

beforeEach(async () => {
  jest.useFakeTimers();
  await AsyncStorage.clear();
  TouchFilter.timeMap.clear();
  Object.assign(cloud, { isReachable: true, delay: 10 });
  cloud.order = [
    createOrderItem('outdoor_running', 0, 0),
    createOrderItem('YOGA', 1, 9),
    createOrderItem('boxing', 1, 10),
    createOrderItem('yoga', 1, 9),
  ];
  watchSports = 'as before';
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'setCommonSportsType').mockImplementation(async (_mac, codes) => {
    watchSports = codes;
  });
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it('shows each common sport once and saves the order after the last drag', async () => {
  const { screen, getCommonSports } = await openList();
  expect(getKeys(getCommonSports())).toEqual(['outdoor_running', 'yoga', 'boxing']);
  const [run, yoga, boxing] = getCommonSports() as [SportListItem, SportListItem, SportListItem];
  void screen.saveOrder([yoga, run, boxing]);
  void screen.saveOrder([boxing, yoga, run]);
  await waitForUpdates();
  expect(watchSports).toEqual([BOXING, YOGA, RUN]);
  expect(getCloudSports()).toEqual(['boxing', 'yoga', 'outdoor_running']);
});

it('keeps the new order even if the cloud and the watch respond slowly', async () => {
  const { screen, getCommonSports } = await openList();
  cloud.delay = 5000;
  const respondSlowly = () => new Promise<void>((resolve) => setTimeout(resolve, 14_000));
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockImplementation(respondSlowly);
  const reorderedSports = [...getCommonSports()].reverse();
  void screen.saveOrder(reorderedSports);
  await jest.advanceTimersByTimeAsync(20_000);
  expect(getKeys(getCommonSports())).toEqual(getKeys(reorderedSports));
});

it("saves no changes before the user's sports have been loaded", async () => {
  const cloudOrder = cloud.order;
  cloud.isReachable = false;
  const { screen, pressEdit } = await openList();
  cloud.isReachable = true;
  await screen.saveOrder(createDefaultCatalogue()[0]?.data[0] ?? []);
  expect([watchSports, cloud.order]).toEqual(['as before', cloudOrder]);
  await pressEdit();
  expect(screen.state).toMatchObject({ hasLoadError: false, draft: undefined });
  expect(getKeys(screen.state.sections?.[0]?.data[0])).toContain('yoga');
});

it("shows an error if the cloud returns an unknown sport, and does not overwrite the user's sports", async () => {
  cloud.order.push(createOrderItem('moon_walking', 8, 0));
  const cloudOrder = cloud.order;
  const { screen, pressEdit } = await openList();
  expect(screen.state).toMatchObject({ hasLoadError: true, sections: undefined });
  await pressEdit();
  await screen.saveOrder(createDefaultCatalogue()[0]?.data[0] ?? []);
  expect([watchSports, cloud.order]).toEqual(['as before', cloudOrder]);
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
  const { screen, getCommonSports } = await openList();
  const previousSports = getCommonSports();
  causeFailure();
  void screen.saveOrder([...previousSports].reverse());
  await waitForUpdates();
  expect(watchSports).toBe('as before');
  expect([...new Set(getCloudSports().map((key) => key.toLowerCase()))]).toEqual(getKeys(previousSports));
  expect(getCommonSports()).toEqual(previousSports);
});

it('keeps changes that the watch rejects, and those that the user makes during saving', async () => {
  const { screen, navigation, pressEdit, getCommonSports } = await openList(WatchAppearanceType.square2);
  const addSport = (key: string) => {
    const categorySports = screen.state.draft?.slice(1).flatMap(({ data }) => data[0]) ?? [];
    for (const sport of categorySports.filter((categorySport) => categorySport.key === key))
      screen.toggleSport(sport);
  };
  await pressEdit();
  addSport('kickboxing');
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockRejectedValueOnce(new Error());
  await pressEdit();
  expect(screen.state.draft).toBeDefined();
  expect(watchSports).toBe('as before');

  (navigation.params as { editSport?: () => void }).editSport?.();
  await jest.advanceTimersByTimeAsync(5);
  addSport('climb_stairs');
  await waitForUpdates();
  expect(watchSports).toEqual([RUN, YOGA, BOXING, KICKBOXING]);
  expect(screen.state.draft).toBeDefined();
  await pressEdit();
  expect(getKeys(getCommonSports()).slice(-2)).toEqual(['kickboxing', 'climb_stairs']);
  expect(screen.state.draft).toBeUndefined();
});

it('adds and removes sports in a draft, which is saved only after confirmation', async () => {
  const { screen, navigation, pressEdit, getCommonSports } = await openList(WatchAppearanceType.square2);
  const findInCategories = (key: string) =>
    screen.state.draft?.slice(1).flatMap(({ data }) => data[0].filter((sport) => sport.key === key))[0];
  const toggle = async (sport: SportListItem | undefined) => {
    if (sport) screen.toggleSport(sport);
    await waitForUpdates();
  };
  await pressEdit();
  await toggle(findInCategories('kickboxing'));
  await toggle(screen.state.draft?.[0]?.data[0][1]);
  expect([findInCategories('kickboxing')?.selectStyle, findInCategories('yoga')?.selectStyle]).toEqual([
    SelectDisplayType.normal,
    SelectDisplayType.add,
  ]);
  expect(watchSports).toBe('as before');
  await pressEdit();
  expect(watchSports).toEqual([RUN, BOXING, KICKBOXING]);
  expect(getKeys(getCommonSports())).toEqual(['outdoor_running', 'boxing', 'kickboxing']);

  await pressEdit();
  for (const sport of screen.state.draft?.[1]?.data[0] ?? []) await toggle(sport);
  expect(screen.state.draft?.[0]?.data[0]).toHaveLength(36);
  (navigation.params as { cancelEdit?: () => void }).cancelEdit?.();
  expect(screen.state.draft).toBeUndefined();
  expect(getCommonSports()).toHaveLength(3);
});

it('hides sports that the first watch model does not support', async () => {
  cloud.order.push(createOrderItem('kickboxing', 1, 48));
  const { getCommonSports, screen } = await openList();
  expect(getKeys(getCommonSports())).not.toContain('kickboxing');
  expect(screen.state.sections?.slice(1).flatMap(({ data }) => data[0])).toHaveLength(108);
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
  expect([...new Set(found)]).toEqual(expected);
});
