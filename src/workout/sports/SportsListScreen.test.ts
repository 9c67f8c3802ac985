import AsyncStorage from '@react-native-async-storage/async-storage';
import { createTestNavigation } from '../../app/navigation/testing';
import { TouchFilter } from '../../app/widgets/TouchFilter';
import type { OnFailure } from '../../cloud/access/requestHelpers';
import type { SportTypeOrderItem } from '../../cloud/access/VmMotionMonitoringAccess';
import { CloudFailure } from '../../cloud/http';
import { WatchAppearanceType } from '../../device/enumerations';
import { builtInCatalogue, SelectDisplayType, type SportListItem } from '../../device/sportCatalogue';
import { LOGIN } from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import { nameOfSport } from './SportRow';
import { SportsListScreen } from './SportsListScreen';
import { matching } from './sportSelection';

type Answer = (reply: { code: number; data?: unknown }) => void;

const mockCloud = {
  isReachable: true,
  losesReplies: false,
  delay: 10,
  order: [] as SportTypeOrderItem[],
  answer(data: unknown, ok: Answer, err: OnFailure) {
    const isAnswered = this.isReachable && !this.losesReplies;
    setTimeout(
      () => (isAnswered ? ok({ code: 2000, data }) : err(new CloudFailure({ code: 0, message: '' }))),
      this.delay,
    );
  },
};

jest.mock('../../cloud/VmWatchFetchAccess', () => ({
  VmWatchFetchAccess: class {
    _onGetSportsListSequence = (_: object, ok: Answer, err: OnFailure) =>
      mockCloud.answer(mockCloud.order, ok, err);
    _onSetSportsListSequence = ({ sportTypes }: { sportTypes: never[] }, ok: Answer, err: OnFailure) => {
      if (mockCloud.isReachable) mockCloud.order = sportTypes;
      mockCloud.answer(null, ok, err);
    };
  },
}));

const RUN = 2;
const YOGA = 15;
const BOXING = 33;
const KICKBOXING = 53;

const entry = (sportType: string, sectionIndex: number, listIndex: number): SportTypeOrderItem => ({
  sportType,
  sectionIndex,
  listIndex,
  selectStyle: sectionIndex === 0 ? SelectDisplayType.normal : SelectDisplayType.delete,
});

let onWatch: unknown;
const settle = () => jest.advanceTimersByTimeAsync(1000);
const inCloud = () => mockCloud.order.map(({ sportType }) => sportType);

async function openList(pid: string = WatchAppearanceType.square1) {
  const navigation = createTestNavigation({ mac: 'aa', pid, loginInfo: LOGIN });
  const screen = new SportsListScreen(navigation);
  screen.onMount();
  await settle();
  const pressEdit = async () => {
    (navigation.params as { editSport?: () => void }).editSport?.();
    await settle();
  };
  return { screen, navigation, pressEdit, common: () => screen.state.sections?.[0]?.data[0] ?? [] };
}

const keys = (sports: readonly SportListItem[] = []) => sports.map(({ key }) => key);

beforeEach(async () => {
  jest.useFakeTimers();
  await AsyncStorage.clear();
  TouchFilter.timeMap.clear();
  Object.assign(mockCloud, { isReachable: true, losesReplies: false, delay: 10 });
  mockCloud.order = [
    entry('outdoor_running', 0, 0),
    entry('YOGA', 1, 9),
    entry('boxing', 1, 10),
    entry('yoga', 1, 9),
  ];
  onWatch = 'as before';
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockResolvedValue(true);
  jest.spyOn(Iot.devicesManager, 'setCommonSportsType').mockImplementation(async (_mac, codes) => {
    onWatch = codes;
  });
});
afterEach(() => {
  jest.restoreAllMocks();
  jest.useRealTimers();
});

it('shows each common sport once, and writes the order of the last drop', async () => {
  const { screen, common } = await openList();
  expect(keys(common())).toEqual(['outdoor_running', 'yoga', 'boxing']);
  const [run, yoga, boxing] = common() as [SportListItem, SportListItem, SportListItem];
  void screen.reorder([yoga, run, boxing]);
  void screen.reorder([boxing, yoga, run]);
  await settle();
  expect(onWatch).toEqual([BOXING, YOGA, RUN]);
  expect(inCloud()).toEqual(['boxing', 'yoga', 'outdoor_running']);
});

it('takes a slow cloud and a slow watch for no refusal', async () => {
  const { screen, common } = await openList();
  mockCloud.delay = 5000;
  const slowly = () => new Promise<void>((resolve) => setTimeout(resolve, 14_000));
  jest.mocked(Iot.devicesManager.setCommonSportsType).mockImplementation(slowly);
  const wanted = [...common()].reverse();
  void screen.reorder(wanted);
  await jest.advanceTimersByTimeAsync(20_000);
  expect(keys(common())).toEqual(keys(wanted));
});

it('writes nothing before the own list was read', async () => {
  const own = mockCloud.order;
  mockCloud.isReachable = false;
  const { screen, pressEdit } = await openList();
  mockCloud.isReachable = true;
  await screen.reorder(builtInCatalogue()[0]?.data[0] ?? []);
  expect([onWatch, mockCloud.order]).toEqual(['as before', own]);
  await pressEdit();
  expect(screen.state).toMatchObject({ isUnread: false, draft: undefined });
  expect(keys(screen.state.sections?.[0]?.data[0])).toContain('yoga');
});

it('takes sports that it cannot place for a failed reading, and writes nothing over them', async () => {
  mockCloud.order.push(entry('moon_walking', 8, 0));
  const own = mockCloud.order;
  const { screen, pressEdit } = await openList();
  expect(screen.state).toMatchObject({ isUnread: true, sections: undefined });
  await pressEdit();
  await screen.reorder(builtInCatalogue()[0]?.data[0] ?? []);
  expect([onWatch, mockCloud.order]).toEqual(['as before', own]);
});

it.each<[string, () => void]>([
  [
    'the watch is out of reach',
    () => jest.mocked(Iot.devicesManager.isDeviceConnect).mockResolvedValue(false),
  ],
  [
    'the watch refuses',
    () => jest.mocked(Iot.devicesManager.setCommonSportsType).mockRejectedValue(new Error()),
  ],
  [
    'the cloud is out of reach',
    () => {
      mockCloud.isReachable = false;
    },
  ],
])('changes neither the watch nor the cloud when %s', async (_, breakIt) => {
  const { screen, common } = await openList();
  const before = common();
  breakIt();
  void screen.reorder([...before].reverse());
  await settle();
  expect(onWatch).toBe('as before');
  expect([...new Set(inCloud().map((key) => key.toLowerCase()))]).toEqual(keys(before));
  expect(common()).toEqual(before);
});

it('gives both the former order back when only the reply was lost, or the watch that of the cloud later', async () => {
  const { screen, common } = await openList();
  const before = common();
  mockCloud.losesReplies = true;
  void screen.reorder([...before].reverse());
  await settle();
  expect(inCloud()).toEqual(keys(before));

  await openList();
  expect(onWatch).toBe('as before');
  mockCloud.losesReplies = false;
  await openList();
  expect(onWatch).toEqual([RUN, YOGA, BOXING]);
  onWatch = 'settled';
  await openList();
  expect(onWatch).toBe('settled');
});

it('also saves a sport that is added while the watch is asked', async () => {
  const { screen, navigation, pressEdit, common } = await openList(WatchAppearanceType.square2);
  await pressEdit();
  const add = (key: string) => {
    const home = screen.state.draft?.slice(1).flatMap(({ data }) => data[0]) ?? [];
    for (const sport of home.filter((one) => one.key === key)) screen.tapSport(sport);
  };
  add('kickboxing');
  await settle();
  (navigation.params as { editSport?: () => void }).editSport?.();
  await jest.advanceTimersByTimeAsync(5);
  add('climb_stairs');
  await settle();
  expect(keys(common()).slice(-2)).toEqual(['kickboxing', 'climb_stairs']);
  expect(screen.state.draft).toBeUndefined();
});

it('adds and removes in a draft, which only the confirmation writes', async () => {
  const { screen, navigation, pressEdit, common } = await openList(WatchAppearanceType.square2);
  const homeOf = (key: string) =>
    screen.state.draft?.slice(1).flatMap(({ data }) => data[0].filter((sport) => sport.key === key))[0];
  const tap = async (sport: SportListItem | undefined) => {
    if (sport) screen.tapSport(sport);
    await settle();
  };
  await pressEdit();
  await tap(homeOf('kickboxing'));
  await tap(screen.state.draft?.[0]?.data[0][1]);
  expect([homeOf('kickboxing')?.selectStyle, homeOf('yoga')?.selectStyle]).toEqual([
    SelectDisplayType.normal,
    SelectDisplayType.add,
  ]);
  expect(onWatch).toBe('as before');
  await pressEdit();
  expect(onWatch).toEqual([RUN, BOXING, KICKBOXING]);
  expect(keys(common())).toEqual(['outdoor_running', 'boxing', 'kickboxing']);

  await pressEdit();
  for (const sport of screen.state.draft?.[1]?.data[0] ?? []) await tap(sport);
  expect(screen.state.draft?.[0]?.data[0]).toHaveLength(36);
  (navigation.params as { cancelEdit?: () => void }).cancelEdit?.();
  expect(screen.state.draft).toBeUndefined();
  expect(common()).toHaveLength(3);
});

it('offers the first model only what it knows', async () => {
  mockCloud.order.push(entry('kickboxing', 1, 48));
  const { common, screen } = await openList();
  expect(keys(common())).not.toContain('kickboxing');
  expect(screen.state.sections?.slice(1).flatMap(({ data }) => data[0])).toHaveLength(108);
});

it.each([
  ['Run', ['outdoor_running', 'indoor_running', 'trail_running']],
  ['yoga', ['yoga']],
  ['OUTDOOR CYCLE', ['outdoor_cycling']],
  ['Moon walking', []],
])('finds sports by name in upper or lower case: %s', (searchText, expected) => {
  const found = matching(builtInCatalogue(), searchText, nameOfSport).flatMap(({ data }) => keys(data[0]));
  expect([...new Set(found)]).toEqual(expected);
});
