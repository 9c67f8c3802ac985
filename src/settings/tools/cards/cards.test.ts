import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeAccount,
  LOGIN,
  OTHER_WATCH,
  pressControl,
  resetWatches,
} from '../../../device/testing';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { catalogue } from './catalogue';
import type { QuickCardPage } from './pages';
import { type QuickCardDetailParams, QuickCardDetailScreen } from './QuickCardDetailScreen';
import { type QuickCardListEditParams, QuickCardListEditScreen } from './QuickCardListEditScreen';
import { QuickCardScreen } from './QuickCardScreen';

const { mac, pid } = OTHER_WATCH;
const told: string[] = [];
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const cards = catalogue(Strings).flatMap(({ data }) => data);

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeAccount().fetch as never;
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
  const pages = [
    [93, 29, 52],
    [48, 36, 42, 61],
  ];
  await Iot.devicesManager.setQuickCardList(
    mac,
    pages.map((ids, id) => ({ id, key: `${id}`, imageList: ids.map((index) => ({ index, sportId: 0 })) })),
  );
  told.length = 0;
  onToast((text) => told.push(text));
});
afterEach(() => pressControl('Phone settings', 'Fails to do', 'nothing'));

function compose(params: Partial<QuickCardDetailParams> = {}) {
  const saved = jest.fn<undefined, [QuickCardPage]>();
  const navigation = createTestNavigation<QuickCardDetailParams>({
    loginInfo: LOGIN,
    updateQuickCardCallback: saved,
    ...params,
  });
  const editor = new QuickCardDetailScreen(navigation as never);
  editor.onMount();
  const add = (id: number) => {
    const card = editor.state.detailDataList.flatMap(({ data }) => data).find(({ index }) => index === id);
    editor._onClickAddQuickCard(card as never);
  };
  /** The ids by place; a covered place is a dash. */
  const places = () =>
    editor.state.selectedDataList.map(({ index, isShow }) => (isShow ? index : '-')).join(' ');
  const save = () => navigation.params.save?.();
  return { editor, navigation, saved, add, places, save };
}

const SAME_KIND = 'Cannot add the same type of components.';
const NO_ROOM = 'Not enough space, please remove a component first.';

it.each([
  ['two wide cards fill the page', [1, 49, 47], '1 - 49 -', [NO_ROOM]],
  ['a wide card takes the row that is free', [14, 43, 2], '14 2 43 -', []],
  ['a wide card needs a row of its own', [14, 2, 47, 1], '14 2 47 0', [SAME_KIND]],
  ['sport cards of all shapes are of one kind', [87, 91], '87 - 0 0', [SAME_KIND]],
])('composes a page: %s', (_, ids, expected, messages) => {
  const { add, places } = compose();
  for (const id of ids) add(id);
  expect([places(), told]).toEqual([expected, messages]);
});

it('frees both places of a wide card, and asks for one card at least', () => {
  const { editor, navigation, saved, add, places, save } = compose();
  add(1);
  editor._onClickDeleteSelect(0);
  expect(places()).toBe('0 0 0 0');
  save();
  expect([told, saved.mock.calls, navigation.pop.mock.calls]).toEqual([['Please add components'], [], []]);
});

it('gives the chosen sport to the cards to come', () => {
  const { editor, navigation, saved, add, save } = compose();
  editor._onPushToCommonSportList();
  const [, params] = navigation.navigate.mock.lastCall as [
    string,
    { selectSportCallback: (s: object) => void },
  ];
  params.selectSportCallback({ key: 'indoor_running', sportId: 3 });
  add(89);
  save();
  const page = saved.mock.lastCall?.[0];
  expect(page).toMatchObject({ id: -1, key: '-1' });
  expect(page?.imageList[0]).toMatchObject({ index: 89, sportId: 3, title: 'Sport' });
});

async function openPages() {
  const navigation = createTestNavigation({ mac, pid, loginInfo: LOGIN });
  const screen = new QuickCardScreen(navigation as never);
  screen.onMount();
  await wait(1000);
  /** What the screen has opened last, with its callbacks. */
  const opened = () =>
    navigation.navigate.mock.lastCall as [string, QuickCardDetailParams & QuickCardListEditParams];
  const shown = () => (screen.state.cardDataLists ?? []).map(idsOf);
  return { screen, navigation, opened, shown };
}

const idsOf = ({ imageList }: QuickCardPage) => imageList.map(({ index }) => index).join(' ');

const onWatch = async () => {
  const pages = JSON.parse((await Iot.devicesManager.getQuickCardList(mac)) as string) as {
    assemblyList: { assemblyId: number }[];
  }[];
  return pages.map(({ assemblyList }) => assemblyList.map(({ assemblyId }) => assemblyId).join(' '));
};

const withSteps = (page: QuickCardPage): QuickCardPage => {
  const { add, editor, saved, save } = compose({ editCardData: page });
  editor._onClickDeleteSelect(0);
  add(2);
  save();
  return saved.mock.lastCall?.[0] as QuickCardPage;
};

it('keeps empty places where they are, and both of two quick edits', async () => {
  const { screen, opened, shown } = await openPages();
  expect(shown()).toEqual(['93 0 29 52', '48 36 42 61']);
  for (const page of screen.state.cardDataLists ?? []) {
    screen._onClickQuickCardDetail(page);
    void opened()[1].updateQuickCardCallback?.(withSteps(page));
  }
  await wait(1000);
  expect(await onWatch()).toEqual(['2 0 29 52', '2 36 42 61']);
  expect((await openPages()).shown()).toEqual(['2 0 29 52', '2 36 42 61']);
});

it('shows the pages of the watch again when it refuses others', async () => {
  const { screen, opened, shown } = await openPages();
  pressControl('Phone settings', 'Fails to do', 'setQuickCardList');
  await screen._onClickPushToListEdit();
  void opened()[1].updateEditCallback([]);
  await wait(1000);
  expect([told, shown()]).toEqual([['Syncing failed'], ['93 0 29 52', '48 36 42 61']]);
});

it('makes no twin of a page that the wearer had deleted, and that was composed anew', async () => {
  const { screen, opened } = await openPages();
  await screen._onClickPushToListEdit();
  const { editDataList = [], updateEditCallback } = opened()[1];
  const { devicesManager } = Iot;
  const rest = { id: 0, key: '0', imageList: [{ index: 2, sportId: 0 }] };
  await devicesManager.setQuickCardList(mac, [rest]);

  const again = { ...(editDataList[0] as QuickCardPage), id: 2, key: '2' };
  const write = devicesManager.setQuickCardList;
  jest.spyOn(devicesManager, 'setQuickCardList').mockImplementationOnce(async (...args) => {
    await write(...args);
    throw new Error('no answer');
  });
  for (const isTaken of [false, true]) {
    const saved = updateEditCallback([...editDataList, again]);
    await wait(1000);
    await expect(saved).resolves.toBe(isTaken);
  }
  expect(await onWatch()).toEqual(['93 29 52', '2 0 0 0']);
});

it('opens no list that the watch has not told: it would be overwritten', async () => {
  pressControl('Phone settings', 'Fails to do', 'getQuickCardList');
  const { screen, navigation } = await openPages();
  const editing = screen._onClickPushToListEdit();
  await wait(1000);
  await editing;
  expect(told).toEqual(['Syncing failed', 'Syncing failed']);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

function pagesNamed(...keys: string[]): QuickCardPage[] {
  return keys.map((key) => ({ id: Number(key), key, imageList: [] }));
}

it('tells a new page from all others, and loses none that it does not show', () => {
  const updateEditCallback = jest.fn(async (_: readonly QuickCardPage[]) => true);
  const navigation = createTestNavigation<QuickCardListEditParams>({
    loginInfo: LOGIN,
    editDataList: pagesNamed('0', '1', '2', '3', '4'),
    updateEditCallback,
  });
  const editor = new QuickCardListEditScreen(navigation as never);
  editor.onMount();
  const [first, ...others] = editor.state.cardDataLists.slice(0, 4);
  editor.reorder([...others, first as QuickCardPage]);
  for (const page of pagesNamed('1', '2')) {
    editor.askToDelete(page);
    editor.delete();
  }
  editor._onClickPushToDetailScreen();
  const [, params] = navigation.navigate.mock.lastCall as [string, QuickCardDetailParams];
  void params.updateQuickCardCallback?.({ id: -1, key: '-1', imageList: [] });
  navigation.params.save?.();
  expect(updateEditCallback.mock.lastCall?.[0].map(({ key }: QuickCardPage) => key)).toEqual([
    '3',
    '0',
    '4',
    '1',
  ]);
});

it('finds every card of the catalogue by its id', () => {
  const ids = cards.map(({ index }) => index).sort((a, b) => a - b);
  const known = Array.from({ length: 98 }, (_, index) => index + 1).filter((id) => id !== 64 && id !== 95);
  expect(ids).toEqual(known);
});
