/*
 * Tests the quick card screens against a fake watch and a fake cloud, from placing cards in the
 * slots of a page to what the watch stores afterwards. Each test starts from the same two pages on
 * a connected watch, and the rendered screens are driven by the texts and labels that a user would
 * meet. Timers are faked, so a screen shows loaded data only after time is advanced. Toasts
 * collect in one shared array that is emptied before each test. Saved pages are checked by reading
 * them back from the watch.
 */
import { act, cleanup, screen } from '@testing-library/react';
import {
  advanceTime,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../../app/navigation/screenTesting';
import { createTestNavigation } from '../../../app/navigation/testing';
import { onToast } from '../../../app/widgets/testing';
import { CloudFailure } from '../../../cloud/http';
import { mockRequest } from '../../../cloud/testing';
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
import { moveRow } from '../testing';
import { createCatalogue, type QuickCardCatalogueEntry } from './catalogue';
import type { QuickCardPage, QuickCardSlot } from './pages';
import { QuickCardCommonSportScreenView } from './QuickCardCommonSportScreenView';
import { type QuickCardDetailParams, QuickCardDetailScreen } from './QuickCardDetailScreen';
import { QuickCardDetailScreenView } from './QuickCardDetailScreenView';
import { QuickCardListEditScreenView } from './QuickCardListEditScreenView';
import { QuickCardScreenView } from './QuickCardScreenView';

// Jest moves this call above the imports, so the screens already get the mocked module when they
// load.
jest.mock('../../../cloud/VmWatchFetchAccess');

const getSports = mockRequest('_onGetSportsListSequence', () => []);

const { mac, pid } = OTHER_WATCH;
const toasts: string[] = [];
const cards = createCatalogue(Strings).flatMap(({ data }) => data);
/**
 * The cast hides the undefined that `find` returns for an unknown ID, so pass only IDs from the
 * catalogue.
 */
const getCard = (id: number) => cards.find(({ index }) => index === id) as QuickCardCatalogueEntry;

// The pages are stored under the `mac` of the watch that is added just before. `setWatchPages` is
// declared further down, which works because this hook runs after the whole module has been
// evaluated. Card 93 is a rectangle, so three cards fill the first page, while the second page
// needs four.
beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
  await setWatchPages([93, 29, 52], [48, 36, 42, 61]);
  // Emptied in place, because the listener and the tests share this one array.
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});
// A failure that one test sets must not reach the next one, whose setup writes pages to the watch.
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

/** Replaces the pages of the watch with pages that contain these cards. */
const setWatchPages = (...pages: number[][]) =>
  Iot.devicesManager.setQuickCardList(
    mac,
    pages.map((ids, id) => ({ id, key: `${id}`, imageList: ids.map((index) => ({ index, sportId: 0 })) })),
  );

const SAME_FAMILY_TOAST = 'Cannot add the same type of components.';
const NO_SPACE_TOAST = 'Not enough space, please remove a component first.';

// Each row lists the IDs to add, the expected slots and the expected toasts. In the third row, 14
// and 2 fill the upper row. Removing 14 frees slot 0, but 2 still occupies slot 1, so the
// rectangle 43 goes to the lower row: "0 2 43 -". In the fourth row, card 1 would fail twice, as
// it shares the family of 2 and has no free row. Only the family toast is expected, so that rule
// comes first.
it.each([
  ['two wide cards fill the page', [1, 49, 47], '1 - 49 -', [NO_SPACE_TOAST]],
  ['a wide card uses the free row', [14, 43, 2], '14 2 43 -', []],
  ['a wide card does not replace the second card of a row', [14, 2, -14, 43], '0 2 43 -', []],
  ['a second card of the same family is rejected', [14, 2, 47, 1], '14 2 47 0', [SAME_FAMILY_TOAST]],
  ['a wide card needs a free row', [14, 2, 47, 37], '14 2 47 0', [NO_SPACE_TOAST]],
  ['sport cards of all shapes are of the same family', [87, 91], '87 - 0 0', [SAME_FAMILY_TOAST]],
])('adds cards to a page: %s', (_, ids, expected, messages) => {
  const editor = new QuickCardDetailScreen(createTestNavigation({ loginInfo: LOGIN_INFO }) as never);
  // The slot is looked up at the time of removal, because the cards added before decide where a
  // card ends up.
  const findSlot = (id: number) => editor.state.selectedDataList.findIndex(({ index }) => index === id);
  for (const id of ids) {
    // A negative ID removes the card.
    if (id < 0) editor._onClickDeleteSelect(findSlot(-id));
    else editor._onClickAddQuickCard(getCard(id));
  }
  expect([getSlotIds(editor.state.selectedDataList), toasts]).toEqual([expected, messages]);
});

/** Returns the card IDs in the order of the slots, with a dash for a covered slot. */
const getSlotIds = (slots: readonly QuickCardSlot[]) =>
  slots.map(({ index, isShow }) => (isShow ? index : '-')).join(' ');

/**
 * Without `editCardData` the editor starts with an empty page.
 */
async function openEditor() {
  const onSave = jest.fn<undefined, [QuickCardPage]>();
  const params: QuickCardDetailParams = { loginInfo: LOGIN_INFO, updateQuickCardCallback: onSave };
  const navigation = renderScreen(QuickCardDetailScreenView, params);
  await advanceTime();
  return { navigation, onSave };
}

it('frees both slots when a wide card is removed', async () => {
  const { navigation, onSave } = await openEditor();
  // "2/6" is the position in the family's list, not the digit of the key. The second step card is
  // the rectangle 1, which covers slots 0 and 1. Confirming the page after its removal must only
  // show a toast, because an empty page can't be saved.
  await tap('Steps 2/6', 'Delete: Steps', 'CONFIRM');
  expect([toasts, onSave.mock.calls, navigation.pop.mock.calls]).toEqual([['Please add components'], [], []]);
  // These are the small cards 14 and 9. They land in slots 0 and 1, which proves that the covered
  // slot was freed along with the first one.
  await tap('Stand 1/6', 'Calorie 1/6', 'CONFIRM');
  expect(getSlotIds(onSave.mock.lastCall?.[0].imageList ?? [])).toBe('14 9 0 0');
  expect(navigation.pop).toHaveBeenCalled();
});

it('uses the selected sport for cards that are added later', async () => {
  getSports.mockReturnValue([{ sportType: 'yoga' }, { sportType: 'indoor_running' }]);
  const { navigation, onSave } = await openEditor();
  expect(getScreenText()).toContain(
    [
      'WIDGETS | Activity | Steps | Calorie | Stand | Exercise time | HEART RATE | BLOOD OXYGEN | STRESS | SLEEP',
      'Weather | Timers | Breathing | Stopwatch | Battery | Recent | Contacts | Keypad | Music control',
    ].join(' | '),
  );
  // This is the row below the sport cards.
  await tap('Outdoor run');
  await openNextScreen(QuickCardCommonSportScreenView, navigation);
  await tap('Indoor run');
  // The first sport card is wide, and also shows the goal.
  const sportNames = 'Indoor run | No goal | Indoor run | Indoor run | Indoor run | Indoor run';
  // All five sport cards must switch to the new sport, and so must the row below them, which
  // showed "Outdoor run" before.
  expect(getScreenText()).toContain(` | Cycle | ${sportNames} | EXERCISE | Indoor run`);
  // The third sport card is 89. It must carry code 3 of the selected sport instead of the
  // catalogue's default 2.
  await tap('EXERCISE 3/5', 'CONFIRM');
  const page = onSave.mock.lastCall?.[0];
  // A new page has no position yet, which the editor marks with -1.
  expect(page).toMatchObject({ id: -1, key: '-1' });
  expect(page?.imageList[0]).toMatchObject({ index: 89, sportId: 3, title: 'Sport' });
});

async function openSports() {
  const selectSportCallback = jest.fn();
  const navigation = renderScreen(QuickCardCommonSportScreenView, {
    loginInfo: LOGIN_INFO,
    selectSportCallback,
  });
  await advanceTime();
  return { navigation, selectSportCallback };
}

it('returns the selected sport to the previous screen', async () => {
  // The first sport has no name and an uppercase type. The callback must get the key in lowercase
  // and an empty name, while the list still shows a translated text.
  getSports.mockReturnValue([{ sportType: 'OUTDOOR_RUNNING' }, { sportType: 'yoga', sportTypeName: 'Yoga' }]);
  const { navigation, selectSportCallback } = await openSports();
  expect(getScreenText()).toBe('Sports list | Outdoor run | Yoga');
  await tap('Outdoor run');
  expect(selectSportCallback).toHaveBeenCalledWith({ key: 'outdoor_running', name: '', sportId: 2 });
  expect(navigation.pop).toHaveBeenCalled();
});

// Each inner array holds the arguments of one run, so `[[]]` passes an empty list. Both an empty
// and an absent list must lead to the defaults.
it.each([[[]], [undefined as never]])(
  'shows the default sports if the cloud returns the list %j',
  async (list) => {
    getSports.mockReturnValue(list);
    const { selectSportCallback } = await openSports();
    expect(getScreenText()).toContain('Sports list | Outdoor run | Indoor run | Outdoor walk | Indoor walk');
    await tap('Indoor run');
    expect(selectSportCallback).toHaveBeenCalledWith(expect.objectContaining({ sportId: 3 }));
  },
);

it('shows an error if the sports cannot be loaded, and sends the request again after a tap on it', async () => {
  getSports.mockReturnValue([{ sportType: 'yoga' }]);
  // The rejection applies to the first request only. The second one, sent by the tap on the error,
  // falls back to the return value set above.
  getSports.mockRejectedValueOnce(new CloudFailure({ message: 'No network' }));
  await openSports();
  expect(toasts).toEqual(['No network']);
  await tap('Operation failed. Please try again.');
  expect(getScreenText()).toMatch(/Yoga$/);
});

/**
 * Can be called twice in a test: `cleanup` removes the earlier screen, so that the new one has to
 * read the pages from the watch again.
 */
async function openPages() {
  cleanup();
  const navigation = renderScreen(QuickCardScreenView, { mac, pid, loginInfo: LOGIN_INFO });
  expect(getScreenText()).toBe('(loading) | Loading...');
  await advanceTime();
  const openListEditor = async () => {
    await tap('Edit');
    return openNextScreen(QuickCardListEditScreenView, navigation);
  };
  return { navigation, openListEditor };
}

/** Returns the names of the pages, which include their cards. */
const getShownPages = () =>
  [...document.body.querySelectorAll('[aria-label^="Widget "]')].map((page) =>
    page.getAttribute('aria-label'),
  );

// Tests render images only if they have a URI.
for (const { image, index } of cards) Object.assign(image, { uri: `card ${index}` });

/** Returns the IDs of the cards whose images are shown. */
const getShownCards = () =>
  [...document.querySelectorAll('img[src^="card "]')].map((image) =>
    Number(image.getAttribute('src')?.replace('card ', '')),
  );

/**
 * The watch returns its pages as JSON text. A covered slot is absent from the result, whereas an
 * empty one appears as 0.
 */
const getWatchPages = async () => {
  const pages = JSON.parse((await Iot.devicesManager.getQuickCardList(mac)) as string) as {
    assemblyList: { assemblyId: number }[];
  }[];
  return pages.map(({ assemblyList }) => assemblyList.map(({ assemblyId }) => assemblyId).join(' '));
};

const PAGE_1 = 'Widget 1: Activity, HEART RATE, Weather';
const PAGE_2 = 'Widget 2: SLEEP, BLOOD OXYGEN, STRESS, Breathing';

it('saves two edits at once without moving empty slots', async () => {
  const { navigation } = await openPages();
  expect(getShownPages()).toEqual([PAGE_1, PAGE_2]);
  expect(getShownCards()).toEqual([93, 29, 52, 48, 36, 42, 61]);
  // Navigation is mocked, so the pages stay on the screen after the first tap and both calls are
  // recorded with their parameters.
  await tap(PAGE_1, PAGE_2);
  const replaceFirstCard = (params: QuickCardDetailParams) => {
    const editor = new QuickCardDetailScreen(createTestNavigation(params));
    editor.onMount();
    editor._onClickDeleteSelect(0);
    editor._onClickAddQuickCard(getCard(2));
    params.save?.();
  };
  // Both edits are saved before time advances, starting from the pages as they were when the
  // screen loaded. The second save must not undo the first.
  act(() => {
    for (const [, params] of navigation.navigate.mock.calls)
      replaceFirstCard(params as QuickCardDetailParams);
  });
  await advanceTime();
  // Removing the rectangle 93 frees slots 0 and 1, and card 2 takes only slot 0. The 0 must be
  // stored as well, otherwise 29 would move up into the first row.
  expect(await getWatchPages()).toEqual(['2 0 29 52', '2 36 42 61']);
  const changedPages = [
    'Widget 1: Steps, HEART RATE, Weather',
    'Widget 2: Steps, BLOOD OXYGEN, STRESS, Breathing',
  ];
  expect(getShownPages()).toEqual(changedPages);
  // Opening the screen again shows that the pages come from the watch and not just from the state
  // of the old screen.
  await openPages();
  expect(getShownPages()).toEqual(changedPages);
});

it('saves the selected page if another one has the same cards', async () => {
  // All four pages have equal content, so a lookup by cards alone would find the first page
  // instead of the tapped one.
  await setWatchPages(...Array(4).fill([93, 29, 52]));
  const { navigation } = await openPages();
  // There is no space for another page, so the button for it is hidden.
  expect(getScreenText()).toBe('WIDGETS | Edit');
  await tap(PAGE_1.replace('1', '2'));
  await openNextScreen(QuickCardDetailScreenView, navigation);
  // The images of the page come first, followed by those of the catalogue.
  expect(getShownCards().slice(0, 3)).toEqual([93, 29, 52]);
  // Heart rate is in slot 2, behind the slot that 93 covers. The step card must take slot 2 and
  // not the covered slot 1, which gives "93 2 52".
  await tap('Delete: HEART RATE', 'Steps 1/6');
  // "BACK" opens a dialog that asks whether to discard the changes. "NO" returns to the editor.
  await tap('BACK', 'NO', 'CONFIRM');
  expect(getShownPages().slice(0, 2)).toEqual([PAGE_1, 'Widget 2: Activity, Steps, Weather']);
  expect(await getWatchPages()).toEqual(['93 29 52', '93 2 52', '93 29 52', '93 29 52']);
});

it('shows the previous pages again if the watch rejects a change', async () => {
  const { openListEditor } = await openPages();
  await openListEditor();
  // Set only now, because the pages had to be read and the list editor opened first.
  pressControl('Phone settings', 'Command that fails', 'setQuickCardList');
  await tap('Delete: Widget 2');
  expect(getScreenText()).toBe('Are you sure you want to delete this widget? | NO | YES');
  await tap('YES', 'CONFIRM');
  // After the failure the list editor stays open with the user's change, so that it can be
  // confirmed again or discarded.
  expect([toasts, getScreenText()]).toEqual([['Syncing failed'], 'WIDGETS | Widget 1 | Add new+']);
  // The user can't delete the only page.
  expect(screen.queryByLabelText('Delete: Widget 1')).toBeNull();
  await tap('BACK', 'YES');
  expect(getScreenText()).toBe('WIDGETS | Edit | Add new +');
  expect(getShownPages()).toEqual([PAGE_1, PAGE_2]);
});

it('saves the order of the pages, and numbers them again', async () => {
  const { navigation, openListEditor } = await openPages();
  await openListEditor();
  await moveRow('Widget 2', -1);
  expect(getShownCards()).toEqual([48, 36, 42, 61, 93, 29, 52]);
  // "BACK" opens a dialog that asks whether to discard the new order. "NO" returns to the editor.
  await tap('BACK', 'NO', 'CONFIRM');
  expect(await getWatchPages()).toEqual(['48 36 42 61', '93 29 52']);
  expect(getShownPages()).toEqual([
    'Widget 1: SLEEP, BLOOD OXYGEN, STRESS, Breathing',
    'Widget 2: Activity, HEART RATE, Weather',
  ]);
  // The page that was first now has to be passed on with its new position, 1.
  await tap('Widget 2: Activity, HEART RATE, Weather');
  expect(navigation.navigate.mock.lastCall?.[1]).toMatchObject({ editCardData: { id: 1, key: '1' } });
});

it('does not open the editor if the pages cannot be read, and reads them again after a tap on the error', async () => {
  pressControl('Phone settings', 'Command that fails', 'getQuickCardList');
  const { navigation } = await openPages();
  await tap('Edit');
  // One toast comes from opening the screen, the other from tapping "Edit" while there are no
  // pages to edit.
  expect(toasts).toEqual(['Syncing failed', 'Syncing failed']);
  expect(navigation.navigate).not.toHaveBeenCalled();
  pressControl('Phone settings', 'Command that fails', 'none');
  await tap('Operation failed. Please try again.');
  expect(getShownPages()).toEqual([PAGE_1, PAGE_2]);
});

it('suggests adding cards if the watch has none', async () => {
  await setWatchPages();
  await openPages();
  expect(getScreenText()).toBe('WIDGETS | Edit | Please add components');
});

it('keeps the sport of a card, and cards that the app does not know, when the user changes a page', async () => {
  // Written directly, because `setWatchPages` sets each sport to 0. Card 120 isn't in the
  // catalogue.
  const imageList = [
    { index: 89, sportId: 15 },
    { index: 120, sportId: 0 },
  ];
  await Iot.devicesManager.setQuickCardList(mac, [{ id: 0, key: '0', imageList }]);
  const { navigation } = await openPages();
  // The unknown card has no name, so the label mentions only the sport.
  await tap('Widget 1: Yoga');
  await openNextScreen(QuickCardDetailScreenView, navigation);
  await tap('Steps 1/6', 'CONFIRM');
  expect(getShownPages()).toEqual(['Widget 1: Yoga, Steps']);
  // Card 120 keeps slot 1 and the step card takes slot 2. The empty last slot isn't sent, because
  // an unknown card may be a rectangle that needs the space.
  expect(await getWatchPages()).toEqual(['89 120 2']);
});

it('gives a new page a unique key', async () => {
  const updateEditCallback = jest.fn(async (_: readonly QuickCardPage[]) => true);
  const navigation = renderScreen(QuickCardListEditScreenView, {
    loginInfo: LOGIN_INFO,
    editDataList: ['0', '1', '2', '3', '4'].map((key) => ({ id: Number(key), key, imageList: [] })),
    updateEditCallback,
  });
  // The keys are now in the order 1, 2, 3, 0, 4. The two confirmed deletions remove 1 and 2, and
  // the one answered with "NO" removes nothing. Three pages remain, so a key made from their count
  // would be 3, which is already taken. The new page gets the unused key 1.
  await moveRow('Widget 1', 3);
  await tap('Delete: Widget 1', 'YES', 'Delete: Widget 1', 'NO', 'Delete: Widget 1', 'YES', 'Add new+');
  await openNextScreen(QuickCardDetailScreenView, navigation);
  await tap('Steps 1/6', 'CONFIRM');
  // The fourth page reaches the limit, so the button disappears.
  expect(getScreenText()).not.toContain('Add new');
  await tap('CONFIRM');
  expect(updateEditCallback.mock.lastCall?.[0].map(({ key }) => key)).toEqual(['3', '0', '4', '1']);
});

it('the catalogue contains each card ID once', () => {
  // Comparing sorted lists finds duplicates as well as gaps. The comparison function is needed
  // because `sort` otherwise orders numbers as text, with 10 before 2.
  const ids = cards.map(({ index }) => index).sort((a, b) => a - b);
  const expectedIds = Array.from({ length: 98 }, (_, index) => index + 1).filter(
    (id) => id !== 64 && id !== 95,
  );
  expect(ids).toEqual(expectedIds);
});
