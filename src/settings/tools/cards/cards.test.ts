import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeWatchCloud,
  LOGIN_INFO,
  OTHER_WATCH,
  pressControl,
  resetWatches,
} from '../../../device/testing';
import { Strings } from '../../../i18n/lookup';
import { Iot } from '../../../platform/native/Iot';
import { createCatalogue } from './catalogue';
import type { QuickCardPage } from './pages';
import { type QuickCardDetailParams, QuickCardDetailScreen } from './QuickCardDetailScreen';
import { type QuickCardListEditParams, QuickCardListEditScreen } from './QuickCardListEditScreen';
import { QuickCardScreen } from './QuickCardScreen';

const { mac, pid } = OTHER_WATCH;
const toasts: string[] = [];
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const cards = createCatalogue(Strings).flatMap(({ data }) => data);

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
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
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

function openEditor(params: Partial<QuickCardDetailParams> = {}) {
  const onSave = jest.fn<undefined, [QuickCardPage]>();
  const navigation = createTestNavigation<QuickCardDetailParams>({
    loginInfo: LOGIN_INFO,
    updateQuickCardCallback: onSave,
    ...params,
  });
  const editor = new QuickCardDetailScreen(navigation as never);
  editor.onMount();
  const addCard = (cardId: number) => {
    const card = editor.state.detailDataList
      .flatMap(({ data }) => data)
      .find(({ index }) => index === cardId);
    editor._onClickAddQuickCard(card as never);
  };
  /** Returns the card IDs in the order of the slots, with a dash for a covered slot. */
  const getCardIds = () =>
    editor.state.selectedDataList.map(({ index, isShow }) => (isShow ? index : '-')).join(' ');
  const save = () => navigation.params.save?.();
  return { editor, navigation, onSave, addCard, getCardIds, save };
}

const SAME_FAMILY_TOAST = 'Cannot add the same type of components.';
const NO_SPACE_TOAST = 'Not enough space, please remove a component first.';

it.each([
  ['two wide cards fill the page', [1, 49, 47], '1 - 49 -', [NO_SPACE_TOAST]],
  ['a wide card uses the free row', [14, 43, 2], '14 2 43 -', []],
  ['a second card of the same family is rejected', [14, 2, 47, 1], '14 2 47 0', [SAME_FAMILY_TOAST]],
  ['a wide card needs a free row', [14, 2, 47, 37], '14 2 47 0', [NO_SPACE_TOAST]],
  ['sport cards of all shapes are of the same family', [87, 91], '87 - 0 0', [SAME_FAMILY_TOAST]],
])('adds cards to a page: %s', (_, ids, expected, messages) => {
  const { addCard, getCardIds } = openEditor();
  for (const id of ids) addCard(id);
  expect([getCardIds(), toasts]).toEqual([expected, messages]);
});

it('frees both slots when a wide card is removed', () => {
  const { editor, navigation, onSave, addCard, getCardIds, save } = openEditor();
  addCard(1);
  editor._onClickDeleteSelect(0);
  expect(getCardIds()).toBe('0 0 0 0');
  save();
  expect([toasts, onSave.mock.calls, navigation.pop.mock.calls]).toEqual([['Please add components'], [], []]);
});

it('uses the selected sport for cards that are added later', () => {
  const { editor, navigation, onSave, addCard, save } = openEditor();
  editor._onPushToCommonSportList();
  const [, params] = navigation.navigate.mock.lastCall as [
    string,
    { selectSportCallback: (s: object) => void },
  ];
  params.selectSportCallback({ key: 'indoor_running', sportId: 3 });
  addCard(89);
  save();
  const page = onSave.mock.lastCall?.[0];
  expect(page).toMatchObject({ id: -1, key: '-1' });
  expect(page?.imageList[0]).toMatchObject({ index: 89, sportId: 3, title: 'Sport' });
});

async function openPages() {
  const navigation = createTestNavigation({ mac, pid, loginInfo: LOGIN_INFO });
  const screen = new QuickCardScreen(navigation as never);
  screen.onMount();
  await advanceTime(1000);
  /** Returns the name and params of the route that was opened last. */
  const getOpenedScreen = () =>
    navigation.navigate.mock.lastCall as [string, QuickCardDetailParams & QuickCardListEditParams];
  const getShownPages = () => (screen.state.cardDataLists ?? []).map(getPageCardIds);
  return { screen, navigation, getOpenedScreen, getShownPages };
}

const getPageCardIds = ({ imageList }: QuickCardPage) => imageList.map(({ index }) => index).join(' ');

const getWatchPages = async () => {
  const pages = JSON.parse((await Iot.devicesManager.getQuickCardList(mac)) as string) as {
    assemblyList: { assemblyId: number }[];
  }[];
  return pages.map(({ assemblyList }) => assemblyList.map(({ assemblyId }) => assemblyId).join(' '));
};

const replaceFirstCard = (page: QuickCardPage): QuickCardPage => {
  const { addCard, editor, onSave, save } = openEditor({ editCardData: page });
  editor._onClickDeleteSelect(0);
  addCard(2);
  save();
  return onSave.mock.lastCall?.[0] as QuickCardPage;
};

it('saves two quick edits without moving empty slots', async () => {
  const { screen, getOpenedScreen, getShownPages } = await openPages();
  expect(getShownPages()).toEqual(['93 0 29 52', '48 36 42 61']);
  for (const page of screen.state.cardDataLists ?? []) {
    screen._onClickQuickCardDetail(page);
    void getOpenedScreen()[1].updateQuickCardCallback?.(replaceFirstCard(page));
  }
  await advanceTime(1000);
  expect(await getWatchPages()).toEqual(['2 0 29 52', '2 36 42 61']);
  expect((await openPages()).getShownPages()).toEqual(['2 0 29 52', '2 36 42 61']);
});

it('saves the selected page if another one has the same cards', async () => {
  const { screen, getOpenedScreen, getShownPages } = await openPages();
  await screen._onClickPushToListEdit();
  const { editDataList = [], updateEditCallback } = getOpenedScreen()[1];
  const firstPage = editDataList[0] as QuickCardPage;
  void updateEditCallback([firstPage, { ...firstPage, id: 1, key: '1' }]);
  await advanceTime(1000);
  const page = screen.state.cardDataLists?.[1] as QuickCardPage;
  screen._onClickQuickCardDetail(page);
  void getOpenedScreen()[1].updateQuickCardCallback?.(replaceFirstCard(page));
  await advanceTime(1000);
  expect(getShownPages()).toEqual(['93 0 29 52', '2 0 29 52']);
});

it('shows the previous pages again if the watch rejects a change', async () => {
  const { screen, getOpenedScreen, getShownPages } = await openPages();
  pressControl('Phone settings', 'Command that fails', 'setQuickCardList');
  await screen._onClickPushToListEdit();
  void getOpenedScreen()[1].updateEditCallback([]);
  await advanceTime(1000);
  expect([toasts, getShownPages()]).toEqual([['Syncing failed'], ['93 0 29 52', '48 36 42 61']]);
});

it('saves the order of the pages, and numbers them again', async () => {
  const { screen, getOpenedScreen, getShownPages } = await openPages();
  await screen._onClickPushToListEdit();
  const { editDataList = [], updateEditCallback } = getOpenedScreen()[1];
  void updateEditCallback([...editDataList].reverse());
  await advanceTime(1000);
  expect([await getWatchPages(), getShownPages()]).toEqual([
    ['48 36 42 61', '93 29 52'],
    ['48 36 42 61', '93 0 29 52'],
  ]);
  expect(screen.state.cardDataLists?.map(({ id, key }) => [id, key])).toEqual([
    [0, '0'],
    [1, '1'],
  ]);
});

it('does not open the editor if the pages cannot be read', async () => {
  pressControl('Phone settings', 'Command that fails', 'getQuickCardList');
  const { screen, navigation } = await openPages();
  const editPromise = screen._onClickPushToListEdit();
  await advanceTime(1000);
  await editPromise;
  expect(toasts).toEqual(['Syncing failed', 'Syncing failed']);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

function createPages(...keys: string[]): QuickCardPage[] {
  return keys.map((key) => ({ id: Number(key), key, imageList: [] }));
}

it('gives a new page a unique key', () => {
  const updateEditCallback = jest.fn(async (_: readonly QuickCardPage[]) => true);
  const navigation = createTestNavigation<QuickCardListEditParams>({
    loginInfo: LOGIN_INFO,
    editDataList: createPages('0', '1', '2', '3', '4'),
    updateEditCallback,
  });
  const editor = new QuickCardListEditScreen(navigation as never);
  editor.onMount();
  const [first, ...others] = editor.state.cardDataLists.slice(0, 4);
  editor.reorderPages([...others, first as QuickCardPage]);
  for (const page of createPages('1', '2')) {
    editor.openDeleteDialog(page);
    editor.deletePage();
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

it('the catalogue contains each card ID once', () => {
  const ids = cards.map(({ index }) => index).sort((a, b) => a - b);
  const expectedIds = Array.from({ length: 98 }, (_, index) => index + 1).filter(
    (id) => id !== 64 && id !== 95,
  );
  expect(ids).toEqual(expectedIds);
});
