/*
 * Changes lists at random, both in the app and directly on simulated watches, while calls of the
 * app fail, hang or respond late. After each change in the app, the labels on the watch must match
 * the expected ones, and the screen must show the same labels in the same order. A `ListSetup`
 * adapts each type of list to this common test. The mocked operations take their behaviour from
 * the shared queue `nextBehaviours`, and `toasts` tells the test whether an action has failed. The
 * last test applies the same idea to a single setting.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { onToast } from '../app/widgets/testing';
import { WatchSettings } from '../device/enumerations';
import {
  addConnectedWatch,
  FakeWatchCloud,
  LOGIN_INFO,
  OTHER_WATCH,
  resetWatches,
  WATCH,
} from '../device/testing';
import { Iot } from '../platform/native/Iot';
import type { ScreenModel } from '../platform/ScreenModel';
import { createRandomGenerator } from '../platform/testing';
import { ContactsListScreen } from './notify/ContactsListScreen';
import { ContactsListSearchScreen } from './notify/ContactsListSearchScreen';
import { CreateNewQuickReply } from './notify/CreateNewQuickReply';
import { QuickReplyScreen } from './notify/QuickReplyScreen';
import { SedentaryReminderScreen } from './notify/SedentaryReminderScreen';
import { AlarmListScreen } from './tools/alarms/AlarmListScreen';
import { CreateNewAlarmScreen } from './tools/alarms/CreateNewAlarmScreen';
import { QuickCardDetailScreen } from './tools/cards/QuickCardDetailScreen';
import { QuickCardListEditScreen } from './tools/cards/QuickCardListEditScreen';
import { QuickCardScreen } from './tools/cards/QuickCardScreen';
import { AddWorldClockScreen } from './tools/clocks/AddWorldClockScreen';
import { WorldClockScreen } from './tools/clocks/WorldClockScreen';
import { worldClockDataList } from './tools/clocks/worldClockDataList';
import { AddNewTaskReminderScreen } from './tools/tasks/AddNewTaskReminderScreen';
import { TaskRemindersScreen } from './tools/tasks/TaskRemindersScreen';

type TestNavigation = ReturnType<typeof createTestNavigation<Record<string, unknown>>>;
type RawEntry = Record<string, unknown> | string;

/** How the test uses one type of list. Each entry is identified by a label. */
interface ListSetup {
  /**
   * Names of operations of `Iot.devicesManager`, which `mockBehaviour` replaces.
   */
  readOperation: string;
  writeOperation: string;
  /**
   * Labels must be unique within a list, because the test compares entries by label only.
   */
  labels: string[];
  /**
   * Takes an entry as the watch returns it, whereas `createEntry` builds one as the watch accepts
   * it. For cards these formats differ.
   */
  getLabel: (entry: RawEntry) => string;
  createEntry: (label: string) => RawEntry;
  /**
   * Creates the screen model without mounting it; `openList` does that. The returned functions
   * work on this one model.
   */
  openScreen: (navigation: TestNavigation) => {
    screen: ScreenModel<object>;
    getShownLabels: () => string[];
    openEditor: () => unknown;
    /** Enters the label in the editor. Returns a function that saves the entry. */
    fillEditor: (editor: TestNavigation, label: string) => () => unknown;
    remove: (label: string) => void;
  };
}

/**
 * `createLabels('Alarm')` returns "Alarm0" to "Alarm59".
 */
const createLabels = (prefix: string) => Array.from({ length: 60 }, (_, index) => `${prefix}${index}`);
/**
 * The cast hides that nothing may be found. Callers must therefore ask only for items that exist,
 * such as a label that was just read from the screen.
 */
const findItem = <Item>(items: readonly Item[] | undefined, isMatch: (item: Item) => boolean) =>
  items?.find(isMatch) as Item;

/**
 * Seven names are enough: two watches hold up to three contacts each, so at most five names are in
 * use when another one is picked. The position in this array also determines the phone number.
 */
const contactNames = ['Ben', 'Mum', 'Work', 'Oscar', 'Home', 'Femi', 'Dentist'];

const listSetups: Record<string, ListSetup> = {
  alarms: {
    readOperation: 'getAlarmClock',
    writeOperation: 'setAlarmClock',
    labels: createLabels('Alarm'),
    getLabel: (alarm) => (alarm as { label: string }).label,
    // The alarms differ only in their label. They share the same time, and the mask without a "1"
    // means that no weekday is selected.
    createEntry: (label) => ({ time: '06:00', switcher: true, repeatPriod: '0000000', label }),
    openScreen: (navigation) => {
      const screen = new AlarmListScreen(navigation as never);
      // Reads the state anew on each call, because the list in it changes during the test.
      const getAlarms = () => screen.state.alarmDataList;
      return {
        screen,
        // Without a loaded list there are no labels, and the test then skips the removal.
        getShownLabels: () => getAlarms()?.map(({ alarmName }) => alarmName) ?? [],
        openEditor: screen.addAlarm,
        // Returns the save handler instead of calling it, so that the test can choose the
        // behaviour of the next calls first, and can save again after a failure.
        fillEditor: (editorNavigation, label) => {
          const editor = new CreateNewAlarmScreen(editorNavigation as never);
          editor.setLabel(label);
          return editor._onSaveAlarmClick;
        },
        remove: (label) => screen.onDelete(findItem(getAlarms(), ({ alarmName }) => alarmName === label)),
      };
    },
  },
  tasks: {
    readOperation: 'getTaskReminder',
    writeOperation: 'setTaskReminder',
    labels: createLabels('Task '),
    getLabel: (task) => (task as { taskMsg: string }).taskMsg,
    // A task that was created on the watch has no ID.
    createEntry: (taskMsg) => ({
      id: '',
      taskMsg,
      switcher: false,
      selectDate: '',
      repeatPriod: '',
      repeatType: '0',
    }),
    openScreen: (navigation) => {
      const screen = new TaskRemindersScreen(navigation as never);
      const getTasks = () => screen.state.tasks;
      return {
        screen,
        getShownLabels: () => getTasks()?.map(({ taskMsg }) => taskMsg) ?? [],
        openEditor: screen.addTask,
        // Unlike the alarm editor, this one is mounted, and its save function is read from the
        // navigation params after the text was entered.
        fillEditor: (editorNavigation, label) => {
          const editor = new AddNewTaskReminderScreen(editorNavigation as never);
          editor.onMount();
          editor._onGetTaskMsg(label);
          return editorNavigation.params.save as () => void;
        },
        remove: (label) => screen.onDelete(findItem(getTasks(), ({ taskMsg }) => taskMsg === label)),
      };
    },
  },
  replies: {
    readOperation: 'getQuickReplies',
    writeOperation: 'setQuickReply',
    labels: createLabels('Reply '),
    getLabel: (reply) => (reply as { replyMsg: string }).replyMsg,
    // The number after the six characters of "Reply " makes the ID unique: "Reply 12" gets ID 22.
    createEntry: (replyMsg) => ({ id: 10 + Number(replyMsg.slice(6)), replyMsg }),
    openScreen: (navigation) => {
      const screen = new QuickReplyScreen(navigation as never);
      const getReplies = () => screen.state.replyDataList;
      return {
        screen,
        getShownLabels: () => getReplies()?.map(({ replyMsg }) => replyMsg) ?? [],
        openEditor: screen.addReply,
        fillEditor: (editorNavigation, label) => {
          const editor = new CreateNewQuickReply(editorNavigation as never);
          editor.setReplyText(label);
          return editor._onConfirmClick;
        },
        remove: (label) => screen.onDelete(findItem(getReplies(), ({ replyMsg }) => replyMsg === label)),
      };
    },
  },
  clocks: {
    readOperation: 'getWorldClock',
    writeOperation: 'setWorldClock',
    labels: worldClockDataList.slice(0, 60).map(({ id }) => String(id)),
    getLabel: String,
    createEntry: (id) => id,
    openScreen: (navigation) => {
      const screen = new WorldClockScreen(navigation as never);
      const getClocks = () => screen.state.worldClockList;
      return {
        screen,
        getShownLabels: () => getClocks()?.map(({ id }) => String(id)) ?? [],
        openEditor: screen.addClock,
        // Choosing a city is both the input and the saving, so everything happens in the returned
        // function, with a new picker for each attempt. The touch times are cleared first, so that
        // an earlier tap can't cause this one to be ignored.
        fillEditor: (editorNavigation, label) => () => {
          TouchFilter.timeMap.clear();
          const city = findItem(worldClockDataList, ({ id }) => String(id) === label);
          new AddWorldClockScreen(editorNavigation as never)._onWorldClockItem(city);
        },
        remove: (label) => screen.onDelete(findItem(getClocks(), ({ id }) => String(id) === label)),
      };
    },
  },
  contacts: {
    readOperation: 'getContacts',
    writeOperation: 'setContacts',
    labels: contactNames,
    getLabel: (contact) => (contact as { contactName: string }).contactName,
    // "Oscar" has index 3 and gets the number "03". The picker below uses the same rule, so a
    // contact is identical whether the app or the watch adds it.
    createEntry: (contactName) => ({ contactName, contactNumber: `0${contactNames.indexOf(contactName)}` }),
    openScreen: (navigation) => {
      const screen = new ContactsListScreen(navigation as never);
      const getContacts = () => screen.state.contactsList;
      return {
        screen,
        getShownLabels: () => getContacts()?.map(({ contactName }) => contactName) ?? [],
        openEditor: screen._onAddContactsClick,
        fillEditor: (editorNavigation, label) => {
          const contactPicker = new ContactsListSearchScreen(editorNavigation as never);
          contactPicker._onContactsItemClick({
            contactName: label,
            contactNumber: `0${contactNames.indexOf(label)}`,
          });
          // `onMount` isn't called for this picker, so the test ends the loading state itself
          // before it takes the save function.
          contactPicker.setState({ loading: false });
          return editorNavigation.params.setContacts as () => void;
        },
        // Contacts are deleted in two steps: a tap selects the contact, and the delete button
        // removes what is selected.
        remove: (label) => {
          screen._onContactsItemClick(findItem(getContacts(), ({ contactName }) => contactName === label));
          screen._onDeleteContactsClick();
        },
      };
    },
  },
  cards: {
    readOperation: 'getQuickCardList',
    writeOperation: 'setQuickCardList',
    // The app doesn't know the last one. It can only be added on the watch.
    labels: ['2', '3', '14', '29', '36', '42', '52', '61', '999'],
    getLabel: (page) =>
      String((page as { assemblyList: { assemblyId: number }[] }).assemblyList[0]?.assemblyId),
    // A page with a single card, in the format for writing. When pages are read, the same number
    // is found in `assemblyList` as `assemblyId`.
    createEntry: (index) => ({ imageList: [{ index: Number(index), sportId: 0 }] }),
    openScreen: (navigation) => {
      const screen = new QuickCardScreen(navigation as never);
      const getPages = () => screen.state.cardDataLists;
      const getPageLabel = ({ imageList }: NonNullable<ReturnType<typeof getPages>>[number]) =>
        String(imageList[0]?.index);
      const openListEditor = (editorNavigation: TestNavigation) => {
        const editor = new QuickCardListEditScreen(editorNavigation as never);
        editor.onMount();
        return editor;
      };
      return {
        screen,
        getShownLabels: () => getPages()?.map(getPageLabel) ?? [],
        openEditor: screen._onClickPushToListEdit,
        // Two editors are nested here. The list editor opens the detail screen, whose params come
        // from the last `navigate` call. Saving there hands the new page back to the list editor,
        // and only the returned function saves the whole list.
        fillEditor: (editorNavigation, label) => {
          openListEditor(editorNavigation)._onClickPushToDetailScreen();
          const detailNavigation = createTestNavigation(
            editorNavigation.navigate.mock.lastCall?.[1] as Record<string, unknown>,
          );
          const detailScreen = new QuickCardDetailScreen(detailNavigation as never);
          detailScreen.onMount();
          const card = findItem(
            detailScreen.state.detailDataList.flatMap(({ data }) => data),
            ({ index }) => String(index) === label,
          );
          detailScreen._onClickAddQuickCard(card);
          (detailNavigation.params.save as () => void)();
          return editorNavigation.params.save as () => void;
        },
        // Pages can't be deleted on the list screen itself, so this opens the editor for all
        // pages, deletes the page there and saves at once.
        remove: (label) => {
          void screen._onClickPushToListEdit();
          const editorNavigation = createTestNavigation(
            navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>,
          );
          const editor = openListEditor(editorNavigation);
          editor.openDeleteDialog(findItem(getPages(), (page) => getPageLabel(page) === label));
          editor.deletePage();
          (editorNavigation.params.save as () => void)();
        },
      };
    },
  },
};

/**
 * The async variant also lets promise callbacks run between timers. The mocked operations need
 * that, because their results arrive through promises.
 */
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);

type Operation = (...args: unknown[]) => Promise<unknown>;
const operations = Iot.devicesManager as unknown as Record<string, Operation>;

/**
 * The third one matters most for retries: the watch has carried out the call, but the app is told
 * that it failed.
 */
const behaviours = [
  'succeeds',
  'fails',
  'succeeds, but reports an error',
  'never responds',
  'responds late',
] as const;
type Behaviour = (typeof behaviours)[number];
/** The results of the next calls of the app. All calls after them succeed. */
let nextBehaviours: Behaviour[];
let toasts: string[];

/** Lets calls of the app behave as `nextBehaviours` says. Returns the original function, which always succeeds. */
function mockBehaviour(name: string): Operation {
  // Must be read before the spy is installed. The test uses this original to look at the watch or
  // change it without taking behaviours from the queue.
  const operation = operations[name] as Operation;
  jest.spyOn(operations, name).mockImplementation(async (...args) => {
    // Reads and writes share one queue, so behaviours are used in the order of the calls,
    // whichever operation comes first.
    const behaviour = nextBehaviours.shift() ?? 'succeeds';
    if (behaviour === 'fails') throw new Error(behaviour);
    if (behaviour === 'never responds') return new Promise(() => {});
    // The delay comes before the operation, so a late write also takes effect late, 20 seconds
    // after the call.
    if (behaviour === 'responds late') await new Promise((resolve) => setTimeout(resolve, 20_000));
    const response = await operation(...args);
    if (behaviour === 'succeeds, but reports an error') throw new Error(behaviour);
    return response;
  });
  return operation;
}

/** Returns behaviours for two calls. The first one, which reads the list, mostly succeeds. */
const pickBehaviours = ({ pick }: ReturnType<typeof createRandomGenerator>): Behaviour[] => [
  pick(['succeeds', 'succeeds', 'succeeds', pick(behaviours)]),
  pick(behaviours),
];

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  jest.spyOn(Iot.appManager, 'getTimeChangeListener').mockResolvedValue(undefined);
  nextBehaviours = [];
  toasts = [];
  // The callback looks up the variable on each toast, so tests can start over by assigning a new
  // array.
  onToast((text) => toasts.push(text));
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
});

// Runs each list with two fixed seeds. All random choices come from the seeded generator, so a
// failing sequence can be repeated.
it.each(Object.keys(listSetups).flatMap((name) => [1, 2].map((seed) => [name, seed] as const)))(
  'keeps %s in sync through random changes and failures (seed %i)',
  async (name, seed) => {
    const list = listSetups[name] as ListSetup;
    const random = createRandomGenerator(seed);
    // With two watches, the test also notices entries that end up on the wrong one.
    const watches = name === 'alarms' || name === 'contacts' ? [OTHER_WATCH, WATCH] : [OTHER_WATCH];
    if (watches.includes(WATCH)) await addConnectedWatch(WATCH);
    const [readEntries, writeEntries] = [
      mockBehaviour(list.readOperation),
      mockBehaviour(list.writeOperation),
    ];

    /** Labels that each watch should have, by MAC address. */
    const expectedByMac = new Map<string, string[]>();
    // Changes the list as if the user did it on the watch. It uses the original operations, so the
    // open screen isn't told and may show an outdated list until the app reads again.
    const changeOnWatch = async (mac: string, change: (entries: RawEntry[]) => RawEntry[]) => {
      const entries = JSON.parse((await readEntries(mac)) as string) as RawEntry[];
      // The watch returns pages of cards in a different format than it accepts.
      const entriesToSend = entries.map((entry) =>
        name === 'cards' ? list.createEntry(list.getLabel(entry)) : entry,
      );
      await writeEntries(mac, change(entriesToSend));
    };
    const getWatchLabels = async (mac: string) =>
      (JSON.parse((await readEntries(mac)) as string) as RawEntry[]).map(list.getLabel);

    // Opens the list screen of a watch and gives it two seconds to load. The behaviour queue is
    // empty at this point, so the read succeeds.
    const openList = async (mac: string) => {
      const params: Record<string, unknown> = { mac, pid: OTHER_WATCH.pid, loginInfo: LOGIN_INFO };
      const navigation = createTestNavigation(params);
      const openedList = list.openScreen(navigation);
      openedList.screen.onMount();
      await advanceTime(2000);
      return { mac, navigation, openedList };
    };

    // Starts with empty lists, so that the expected labels are known exactly.
    for (const { mac } of watches) {
      await writeEntries(mac, []);
      expectedByMac.set(mac, []);
    }
    let { mac, navigation, openedList } = await openList(random.pick(watches).mac);
    // Unmounts the old screen before the next one opens, and replaces all three variables, because
    // the loop works on the current screen through them.
    const reopenList = async (nextMac: string) => {
      openedList.screen.onUnmount();
      ({ mac, navigation, openedList } = await openList(nextMac));
    };
    /** The editor for all pages of cards replaces those that are added on the watch while it's open. */
    const reopenCards = () => (name === 'cards' ? reopenList(mac) : undefined);
    // Excludes the labels of all watches, not just the current one. Otherwise an entry on the
    // wrong watch could go unnoticed.
    const pickUnusedLabel = () =>
      random.pick(list.labels.filter((label) => ![...expectedByMac.values()].flat().includes(label)));

    for (let step = 0; step < 60; step++) {
      const expectedLabels = expectedByMac.get(mac) as string[];
      // 0 reopens the screen, 1 adds and 2 removes an entry on the watch, 3 and 4 add one in the
      // app, and higher numbers remove one there. Impossible actions fall through: 1 with a full
      // list becomes a removal in the app, and 2 with an empty list becomes an addition.
      const action = random.nextInt(7);
      if (action === 0) {
        await reopenList(random.pick(watches).mac);
        continue;
      }
      const hasSpace = expectedLabels.length < 3;
      if (action === 1 && hasSpace) {
        const label = pickUnusedLabel();
        // This is the array stored in the map, so changing it in place also updates the
        // expectation for this watch.
        expectedLabels.push(label);
        await changeOnWatch(mac, (entries) => [...entries, list.createEntry(label)]);
        await reopenCards();
        continue;
      }
      if (action === 2 && expectedLabels.length > 0) {
        // One index works for both lists, because the expected labels take over the order of the
        // watch after each comparison.
        const removedIndex = random.nextInt(expectedLabels.length);
        expectedLabels.splice(removedIndex, 1);
        await changeOnWatch(mac, (entries) => entries.filter((_, index) => index !== removedIndex));
        await reopenCards();
        continue;
      }

      // From here on, a toast means that this step's action has failed.
      toasts = [];
      if (action < 5 && hasSpace) {
        const label = pickUnusedLabel();
        // The app doesn't offer this card, so it couldn't be found in the detail screen.
        if (label === '999') continue;
        void openedList.openEditor();
        await advanceTime(1000);
        // The test navigation only records calls, so the editor gets the params that the list
        // screen passed to `navigate`.
        const editorNavigation = createTestNavigation(
          navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>,
        );
        const save = openedList.fillEditor(editorNavigation, label);
        // Set only now, so that opening the editor doesn't use up the behaviours meant for saving.
        nextBehaviours = pickBehaviours(random);
        save();
        // Long enough even if the read and the write are both 20 seconds late, which takes 40
        // seconds. Unused behaviours are dropped afterwards, so a second attempt succeeds.
        await advanceTime(50_000);
        nextBehaviours = [];
        // After a failure the user tries again. The first attempt may have reached the watch all
        // the same, and the comparison below fails if the entry is then there twice. For clocks,
        // the picker is requested again first.
        const hasFailed = toasts.length > 0;
        if (hasFailed && name === 'clocks') void openedList.openEditor();
        if (hasFailed) save();
        await advanceTime(5000);
        // The editor must have closed after one of the attempts. The label is included only to
        // make a failure message more useful.
        expect([label, editorNavigation.pop.mock.calls.length > 0]).toEqual([label, true]);
        expectedLabels.push(label);
      } else {
        // Picks from what the user sees, which may lack entries just added on the watch, or
        // contain one that was removed there.
        const shownLabels = openedList.getShownLabels();
        if (shownLabels.length === 0) continue;
        const label = random.pick(shownLabels);
        nextBehaviours = pickBehaviours(random);
        openedList.remove(label);
        await advanceTime(50_000);
        nextBehaviours = [];
        // Tries again only if the entry is still shown. If it's gone despite the toast, there is
        // nothing left to select.
        if (toasts.length > 0 && openedList.getShownLabels().includes(label)) openedList.remove(label);
        await advanceTime(5000);
        // If the entry had already been removed on the watch, the filter changes nothing.
        expectedByMac.set(
          mac,
          expectedLabels.filter((otherLabel) => otherLabel !== label),
        );
      }
      // The first comparison ignores the order, but finds lost, duplicate and revived entries. The
      // second one is strict: the screen must show exactly what the watch has, including changes
      // made there in the meantime.
      const watchLabels = await getWatchLabels(mac);
      expect([...watchLabels].sort()).toEqual([...(expectedByMac.get(mac) as string[])].sort());
      expect(openedList.getShownLabels()).toEqual(watchLabels);
      // The order may differ from that in which the entries were created.
      expectedByMac.set(mac, watchLabels);
    }
    openedList.screen.onUnmount();
  },
);

// Before each change in the app, the watch gets a different lunch break. The app must therefore
// keep the current values of the watch when it writes the new interval, not those that it loaded
// earlier.
it('updates only the reminder fields that the user has changed', async () => {
  const random = createRandomGenerator(1);
  const { mac } = OTHER_WATCH;
  const { water_remind: type } = WatchSettings;
  const [readSetting, writeSetting] = [
    mockBehaviour('getParamSetting'),
    mockBehaviour('sendSedenWaterReminder'),
  ];
  // The param says that the reminder is off, but the watch has it on. The check at the end of each
  // step expects the state of the watch.
  const screen = new SedentaryReminderScreen(createTestNavigation({ mac, type, toggle: false }) as never);
  screen.onMount();
  await advanceTime(1000);

  for (let step = 0; step < 60; step++) {
    // Times are seconds since midnight: 39600 or 43200 for 11:00 or 12:00, and 50400 for 14:00.
    const lunchBreak = { startTime: String(3600 * random.pick([11, 12])), endTime: '50400' };
    // Written with the original operation, so it succeeds and the screen isn't told. None of the
    // choices below yields 45 minutes, so a change that wasn't saved is noticed.
    await writeSetting(mac, type, true, '45', lunchBreak);
    const hours = random.pick(['0.5', '1', '1.5', '2']);
    toasts = [];
    nextBehaviours = pickBehaviours(random);
    screen._distancePickScroll(hours);
    await advanceTime(50_000);
    nextBehaviours = [];
    // The queue is empty again, so the second attempt succeeds.
    if (toasts.length > 0) screen._distancePickScroll(hours);
    await advanceTime(1000);
    // The user selects hours, but the watch returns minutes as two hexadecimal digits: "1.5"
    // becomes 90 and then "5a".
    const interval = 60 * Number(hours);
    expect(JSON.parse((await readSetting(type)) as string)).toEqual([
      '01',
      interval.toString(16).padStart(2, '0'),
      lunchBreak.startTime,
      lunchBreak.endTime,
    ]);
    // The screen shows the time as text, so "39600" must appear as "11:00".
    const startTime = `${Number(lunchBreak.startTime) / 3600}:00`;
    expect(screen.state.reminder).toMatchObject({ isOn: true, intervalMinutes: interval, startTime });
  }
  screen.onUnmount();
});
