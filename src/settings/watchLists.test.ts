/*
 * Plays long random sessions against the settings pages of a simulated watch. In a session the
 * user visits pages, adds and removes entries, while the wearer edits the same list directly on
 * the watch. Calls that the app makes for the user's changes may fail, hang or come late. After a
 * change by the user, the list on the watch, the list on the page and the expected list must
 * agree. An adapter per kind of list lets one scenario drive different screens, and a second,
 * shorter scenario does the same for a single reminder setting.
 */
import { createTestNavigation } from '../app/navigation/testing';
import { TouchFilter } from '../app/widgets/TouchFilter';
import { onToast } from '../app/widgets/testing';
import { WatchSettings } from '../device/enumerations';
import { addConnectedWatch, FakeAccount, LOGIN, OTHER_WATCH, resetWatches, WATCH } from '../device/testing';
import { Iot } from '../platform/native/Iot';
import type { ScreenModel } from '../platform/ScreenModel';
import { createRandom } from '../platform/testing';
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

type Opened = ReturnType<typeof createTestNavigation<Record<string, unknown>>>;
/**
 * World clocks are stored as bare id strings, the other lists as objects.
 */
type Raw = Record<string, unknown> | string;

/** One list as a test sees it: each of its entries is known by a word. */
interface Subject {
  /**
   * Names of the operations on Iot.devicesManager that read and write the whole list.
   */
  get: string;
  set: string;
  /**
   * Must hold more words than the watches can have at once, because a new entry takes a word that
   * no watch has yet. Contacts are the tightest case: with two watches, at most 2 + 3 of the 7
   * people are taken when one is added.
   */
  words: string[];
  wordOf: (entry: Raw) => string;
  entryOf: (word: string) => Raw;
  /**
   * Opens the page without mounting it; the caller does that. What it returns reads the screen's
   * state at the time of each call, so shown() follows later changes and is empty while there is
   * no list.
   */
  open: (navigation: Opened) => {
    screen: ScreenModel<object>;
    shown: () => string[];
    add: () => unknown;
    /** In the editor that the page has opened. */
    compose: (editor: Opened, word: string) => () => unknown;
    /**
     * Deletes at once, unlike compose, which returns the saving step for the caller to run. The
     * word must be on the page, otherwise the screen gets undefined in place of an entry.
     */
    remove: (word: string) => void;
  };
}

/**
 * Sixty words are enough for sixty steps, as a step adds one entry at most.
 */
const numbered = (name: string) => Array.from({ length: 60 }, (_, index) => `${name}${index}`);
/**
 * The cast hides a miss: without a match the result is undefined, whatever its type says.
 */
const found = <Item>(items: readonly Item[] | undefined, isMeant: (item: Item) => boolean) =>
  items?.find(isMeant) as Item;

const people = ['Ben', 'Mum', 'Work', 'Oscar', 'Home', 'Femi', 'Dentist'];

const subjects: Record<string, Subject> = {
  alarms: {
    get: 'getAlarmClock',
    set: 'setAlarmClock',
    words: numbered('Alarm'),
    wordOf: (alarm) => (alarm as { label: string }).label,
    entryOf: (label) => ({ time: '06:00', switcher: true, repeatPriod: '0000000', label }),
    open: (navigation) => {
      const screen = new AlarmListScreen(navigation as never);
      const alarms = () => screen.state.alarmDataList;
      return {
        screen,
        shown: () => alarms()?.map(({ alarmName }) => alarmName) ?? [],
        add: screen.add,
        // Returns the save handler uncalled, so that the test can arrange trouble after the editor
        // is filled in, and can save the same entry twice.
        compose: (opened, word) => {
          const editor = new CreateNewAlarmScreen(opened as never);
          editor.chooseLabel(word);
          return editor._onSaveAlarmClick;
        },
        remove: (word) => screen.onDelete(found(alarms(), ({ alarmName }) => alarmName === word)),
      };
    },
  },
  tasks: {
    get: 'getTaskReminder',
    set: 'setTaskReminder',
    words: numbered('Task '),
    wordOf: (task) => (task as { taskMsg: string }).taskMsg,
    // As its wearer dictates them, without a number.
    entryOf: (taskMsg) => ({
      id: '',
      taskMsg,
      switcher: false,
      selectDate: '',
      repeatPriod: '',
      repeatType: '0',
    }),
    open: (navigation) => {
      const screen = new TaskRemindersScreen(navigation as never);
      const tasks = () => screen.state.tasks;
      return {
        screen,
        shown: () => tasks()?.map(({ taskMsg }) => taskMsg) ?? [],
        add: screen.add,
        compose: (opened, word) => {
          const editor = new AddNewTaskReminderScreen(opened as never);
          editor.onMount();
          editor._onGetTaskMsg(word);
          return opened.params.save as () => void;
        },
        remove: (word) => screen.onDelete(found(tasks(), ({ taskMsg }) => taskMsg === word)),
      };
    },
  },
  replies: {
    get: 'getQuickReplies',
    set: 'setQuickReply',
    words: numbered('Reply '),
    wordOf: (reply) => (reply as { replyMsg: string }).replyMsg,
    // Skips the six characters of 'Reply ' to get a distinct id from the number: 'Reply 7' gets id
    // 17.
    entryOf: (replyMsg) => ({ id: 10 + Number(replyMsg.slice(6)), replyMsg }),
    open: (navigation) => {
      const screen = new QuickReplyScreen(navigation as never);
      const replies = () => screen.state.replyDataList;
      return {
        screen,
        shown: () => replies()?.map(({ replyMsg }) => replyMsg) ?? [],
        add: screen.add,
        compose: (opened, word) => {
          const editor = new CreateNewQuickReply(opened as never);
          editor.change(word);
          return editor._onConfirmClick;
        },
        remove: (word) => screen.onDelete(found(replies(), ({ replyMsg }) => replyMsg === word)),
      };
    },
  },
  clocks: {
    get: 'getWorldClock',
    set: 'setWorldClock',
    words: worldClockDataList.slice(0, 60).map(({ id }) => String(id)),
    wordOf: String,
    entryOf: (id) => id,
    open: (navigation) => {
      const screen = new WorldClockScreen(navigation as never);
      const clocks = () => screen.state.worldClockList;
      return {
        screen,
        shown: () => clocks()?.map(({ id }) => String(id)) ?? [],
        add: screen.add,
        // Tapping a city is already the save, so the whole tap is deferred. A second call taps
        // again on a new screen with the same navigation, and the map is cleared first so that
        // nothing left by the earlier tap can influence it.
        compose: (opened, word) => () => {
          TouchFilter.timeMap.clear();
          const city = found(worldClockDataList, ({ id }) => String(id) === word);
          new AddWorldClockScreen(opened as never)._onWorldClockItem(city);
        },
        remove: (word) => screen.onDelete(found(clocks(), ({ id }) => String(id) === word)),
      };
    },
  },
  contacts: {
    get: 'getContacts',
    set: 'setContacts',
    words: people,
    wordOf: (contact) => (contact as { contactName: string }).contactName,
    // The number follows from the place in the list, 'Mum' having '01', so a contact is identical
    // whether the wearer or the user enters it.
    entryOf: (contactName) => ({ contactName, contactNumber: `0${people.indexOf(contactName)}` }),
    open: (navigation) => {
      const screen = new ContactsListScreen(navigation as never);
      const contacts = () => screen.state.contactsList;
      return {
        screen,
        shown: () => contacts()?.map(({ contactName }) => contactName) ?? [],
        add: screen._onAddContactsClick,
        compose: (opened, word) => {
          const book = new ContactsListSearchScreen(opened as never);
          book._onContactsItemClick({ contactName: word, contactNumber: `0${people.indexOf(word)}` });
          book.setState({ loading: false });
          return opened.params.setContacts as () => void;
        },
        // Deleting takes two taps: the first selects the contact, and the second acts on that
        // selection without an argument.
        remove: (word) => {
          screen._onContactsItemClick(found(contacts(), ({ contactName }) => contactName === word));
          screen._onDeleteContactsClick();
        },
      };
    },
  },
  cards: {
    get: 'getQuickCardList',
    set: 'setQuickCardList',
    // One is unknown to the app: only the wearer can add it.
    words: ['2', '3', '14', '29', '36', '42', '52', '61', '999'],
    // Reads the form in which the watch reports a page, while entryOf builds the form in which it
    // accepts one. The two are therefore not inverses here, and a list must be converted before it
    // is written back.
    wordOf: (page) =>
      String((page as { assemblyList: { assemblyId: number }[] }).assemblyList[0]?.assemblyId),
    entryOf: (index) => ({ imageList: [{ index: Number(index), sportId: 0 }] }),
    open: (navigation) => {
      const screen = new QuickCardScreen(navigation as never);
      const pages = () => screen.state.cardDataLists;
      const wordOf = ({ imageList }: NonNullable<ReturnType<typeof pages>>[number]) =>
        String(imageList[0]?.index);
      const edit = (opened: Opened) => {
        const editor = new QuickCardListEditScreen(opened as never);
        editor.onMount();
        return editor;
      };
      return {
        screen,
        shown: () => pages()?.map(wordOf) ?? [],
        add: screen._onClickPushToListEdit,
        // Two editors are nested. The list editor opens the detail screen, whose params come from
        // the latest navigate call. Saving there hands the card back to the list editor, and the
        // returned outer save then passes the list on to the page.
        compose: (opened, word) => {
          edit(opened)._onClickPushToDetailScreen();
          const composer = createTestNavigation(
            opened.navigate.mock.lastCall?.[1] as Record<string, unknown>,
          );
          const page = new QuickCardDetailScreen(composer as never);
          page.onMount();
          const card = found(
            page.state.detailDataList.flatMap(({ data }) => data),
            ({ index }) => String(index) === word,
          );
          page._onClickAddQuickCard(card);
          (composer.params.save as () => void)();
          return opened.params.save as () => void;
        },
        // The page itself has no delete, so this goes through the list editor: open it with the
        // params of the latest navigate call, confirm the deletion there, then save.
        remove: (word) => {
          void screen._onClickPushToListEdit();
          const opened = createTestNavigation(
            navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>,
          );
          const editor = edit(opened);
          editor.askToDelete(found(pages(), (page) => wordOf(page) === word));
          editor.delete();
          (opened.params.save as () => void)();
        },
      };
    },
  },
};

/**
 * Moves the fake clock and also lets promise callbacks run between timers, which a synchronous
 * advance wouldn't do.
 */
const wait = (ms: number) => jest.advanceTimersByTimeAsync(ms);

type Operation = (...args: unknown[]) => Promise<unknown>;
const operations = Iot.devicesManager as unknown as Record<string, Operation>;

const moods = ['answers', 'refuses', 'takes it, but refuses', 'never answers', 'answers late'] as const;
type Mood = (typeof moods)[number];
/** How the phone deals with its next calls; after them it answers. */
let next: Mood[];
/**
 * Toasts since the last reset. The tests take any toast as the sign that a change failed and that
 * the user has to repeat it.
 */
let told: string[];

/** Gives the phone's own operation. The app's calls follow the phone's moods from now on. */
function makeMoody(name: string): Operation {
  // Must be read before the spy replaces it, otherwise the mock would call itself.
  const operation = operations[name] as Operation;
  jest.spyOn(operations, name).mockImplementation(async (...args) => {
    // Reading and writing share one queue, so the order of the app's calls decides which of them
    // meets which mood.
    const mood = next.shift() ?? 'answers';
    if (mood === 'refuses') throw new Error(mood);
    if (mood === 'never answers') return new Promise(() => {});
    // The operation itself runs after the delay, so the watch changes late, too. Two late answers
    // in a row take 40 seconds, which fits into the 50 that the tests wait.
    if (mood === 'answers late') await new Promise((done) => setTimeout(done, 20_000));
    const answer = await operation(...args);
    // The watch has already made the change when the app is told of a failure. A repeated save
    // must therefore not add the entry twice.
    if (mood === 'takes it, but refuses') throw new Error(mood);
    return answer;
  });
  return operation;
}

/** Mostly the watch tells what it has, and what comes next goes wrong. */
const trouble = ({ pick }: ReturnType<typeof createRandom>): Mood[] => [
  pick(['answers', 'answers', 'answers', pick(moods)]),
  pick(moods),
];

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeAccount().fetch as never;
  jest.spyOn(Iot.appManager, 'getTimeChangeListener').mockResolvedValue(undefined);
  next = [];
  told = [];
  onToast((text) => told.push(text));
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
});
afterEach(() => jest.restoreAllMocks());

// Six lists with two seeds make twelve runs. The seed fixes the random choices, so a failing run
// can be repeated.
it.each(Object.keys(subjects).flatMap((name) => [1, 2].map((seed) => [name, seed] as const)))(
  'the page and the watch agree on %s, and lose nothing that anybody entered (%i)',
  async (name, seed) => {
    const subject = subjects[name] as Subject;
    const random = createRandom(seed);
    const watches = name === 'alarms' || name === 'contacts' ? [OTHER_WATCH, WATCH] : [OTHER_WATCH];
    if (watches.includes(WATCH)) await addConnectedWatch(WATCH);
    // The originals serve the wearer and the checks. They neither meet a mood nor use one up that
    // is meant for the app.
    const [get, set] = [makeMoody(subject.get), makeMoody(subject.set)];

    /** What must be there, by the watch's address. */
    const expected = new Map<string, string[]>();
    const wearerChanges = async (mac: string, change: (entries: Raw[]) => Raw[]) => {
      const entries = JSON.parse((await get(mac)) as string) as Raw[];
      // The watch tells pages of cards in another form than it takes.
      const asSent = entries.map((entry) =>
        name === 'cards' ? subject.entryOf(subject.wordOf(entry)) : entry,
      );
      await set(mac, change(asSent));
    };
    const onWatch = async (mac: string) =>
      (JSON.parse((await get(mac)) as string) as Raw[]).map(subject.wordOf);

    // Two seconds let the page load its list before anybody acts. The queue of moods is empty
    // then, so loading succeeds.
    const visit = async (mac: string) => {
      const params: Record<string, unknown> = { mac, pid: OTHER_WATCH.pid, loginInfo: LOGIN };
      const navigation = createTestNavigation(params);
      const page = subject.open(navigation);
      page.screen.onMount();
      await wait(2000);
      return { mac, navigation, page };
    };

    for (const { mac } of watches) {
      await set(mac, []);
      expected.set(mac, []);
    }
    let { mac, navigation, page } = await visit(random.pick(watches).mac);
    // Looks at both watches, so a word stands for a single entry wherever it appears.
    const unused = () =>
      random.pick(subject.words.filter((word) => ![...expected.values()].flat().includes(word)));

    for (let step = 0; step < 60; step++) {
      const there = expected.get(mac) as string[];
      // 0 reopens a page, 1 and 2 are the wearer's, 3 and 4 add, 5 and 6 remove. An action that
      // isn't possible falls through: 2 on an empty list becomes an addition by the user, and 1 on
      // a full list a removal.
      const action = random.nextInt(7);
      if (action === 0) {
        page.screen.onUnmount();
        ({ mac, navigation, page } = await visit(random.pick(watches).mac));
        continue;
      }
      const isRoomy = there.length < 3;
      if (action === 1 && isRoomy) {
        const word = unused();
        there.push(word);
        // The open page isn't told and isn't compared here. The user's next change may thus start
        // from an outdated list and must still keep this entry.
        await wearerChanges(mac, (entries) => [...entries, subject.entryOf(word)]);
        continue;
      }
      if (action === 2 && there.length > 0) {
        // Removes by position, which works because the expected list has the same order as the
        // watch.
        const place = random.nextInt(there.length);
        there.splice(place, 1);
        await wearerChanges(mac, (entries) => entries.filter((_, index) => index !== place));
        continue;
      }

      told = [];
      if (action < 5 && isRoomy) {
        const word = unused();
        // The app doesn't offer this card, so the user can't pick it.
        if (word === '999') continue;
        void page.add();
        await wait(1000);
        const editor = createTestNavigation(
          navigation.navigate.mock.lastCall?.[1] as Record<string, unknown>,
        );
        const save = page.compose(editor, word);
        // Set just before saving, so that opening and filling in the editor went undisturbed.
        next = trouble(random);
        save();
        await wait(50_000);
        // Drops moods that no call has used, so that the repeated attempt gets plain answers.
        next = [];
        const isLost = told.length > 0;
        if (isLost && name === 'clocks') void page.add();
        if (isLost) save();
        await wait(5000);
        // The editor must have closed, whether at the first attempt or the second. The word is
        // included to make a failure readable.
        expect([word, editor.pop.mock.calls.length > 0]).toEqual([word, true]);
        there.push(word);
      } else {
        // The user can remove just what the page shows. That may be an entry which the wearer has
        // already deleted, and then the expected list stays as it is.
        const shown = page.shown();
        if (shown.length === 0) continue;
        const word = random.pick(shown);
        next = trouble(random);
        page.remove(word);
        await wait(50_000);
        next = [];
        // A removal can succeed despite the error, and then there is nothing left on the page to
        // remove again.
        if (told.length > 0 && page.shown().includes(word)) page.remove(word);
        await wait(5000);
        expected.set(
          mac,
          there.filter((other) => other !== word),
        );
      }
      const now = await onWatch(mac);
      // Compares contents without order, on copies because sort changes its array. The page must
      // then match the watch in order as well.
      expect([...now].sort()).toEqual([...(expected.get(mac) as string[])].sort());
      expect(page.shown()).toEqual(now);
      // Entries may stand in another order than they were made in.
      expected.set(mac, now);
    }
    page.screen.onUnmount();
  },
);

it('changes of a reminder only what the user has changed', async () => {
  const random = createRandom(1);
  const { mac } = OTHER_WATCH;
  const { water_remind: type } = WatchSettings;
  const [get, set] = [makeMoody('getParamSetting'), makeMoody('sendSedenWaterReminder')];
  const page = new SedentaryReminderScreen(createTestNavigation({ mac, type, toggle: false }) as never);
  page.onMount();
  await wait(1000);

  for (let step = 0; step < 60; step++) {
    // Seconds since midnight: the start is 39600 or 43200, so 11:00 or 12:00, and the end is
    // 14:00.
    const noon = { startTime: String(3600 * random.pick([11, 12])), endTime: '50400' };
    // Changes the reminder behind the open page, which was mounted once before the loop. The page
    // must send this start time along with the new interval, not the one it saw earlier.
    await set(mac, type, true, '45', noon);
    const hours = random.pick(['0.5', '1', '1.5', '2']);
    told = [];
    next = trouble(random);
    page._distancePickScroll(hours);
    await wait(50_000);
    next = [];
    if (told.length > 0) page._distancePickScroll(hours);
    await wait(1000);
    const interval = 60 * Number(hours);
    // The interval is stored as minutes in hexadecimal: '1.5' hours are 90 minutes, hence '5a'.
    expect(JSON.parse((await get(type)) as string)).toEqual([
      '01',
      interval.toString(16).padStart(2, '0'),
      noon.startTime,
      noon.endTime,
    ]);
    const startTime = `${Number(noon.startTime) / 3600}:00`;
    expect(page.state.reminder).toMatchObject({ isOn: true, interval, startTime });
  }
  page.onUnmount();
});
