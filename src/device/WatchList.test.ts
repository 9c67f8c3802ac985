import { Iot } from '../platform/native/Iot';
import { setToastHandler } from '../platform/showToast';
import { EntryDraft } from './EntryDraft';
import { parseList, WatchList } from './WatchList';

interface Item {
  id: string;
  text?: string;
}

/** The list on the simulated watch, which responds only when the test calls `respond`. */
let watchItems: Item[];
let pendingResponses: (() => void)[];
let isConnected: boolean;
let rejectsRequests: boolean;

let shownLists: string[];
let toasts: string[];
let list: WatchList<Item>;

/** Creates a list: "a" is an entry with only an ID, and "a milk" also has a text. */
const parseItems = (text: string): Item[] =>
  text ? text.split(', ').map((entry) => ({ id: entry.charAt(0), text: entry.slice(2) })) : [];
const formatItems = (all: readonly Item[] = []) =>
  all.map(({ id, text }) => `${id} ${text}`.trim()).join(', ');

const respondLater = <Result>(getResponse: () => Result) =>
  new Promise<Result>((resolve, reject) => {
    pendingResponses.push(() => (rejectsRequests ? reject(new Error('refused')) : resolve(getResponse())));
  });
const waitForUpdates = () => new Promise((done) => setTimeout(done));
/** Lets the watch respond to the next requests. */
const respond = async (count = 1) => {
  await waitForUpdates();
  for (let responseCount = 0; responseCount < count; responseCount++) {
    pendingResponses.shift()?.();
    await waitForUpdates();
  }
};
const addItem = (text: string) => list.change((all) => [...all, ...parseItems(text)]);

beforeEach(() => {
  watchItems = parseItems('a');
  pendingResponses = [];
  isConnected = true;
  rejectsRequests = false;
  shownLists = [];
  toasts = [];
  setToastHandler((text) => toasts.push(text));
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockImplementation(async () => isConnected);
  list = new WatchList<Item>({
    mac: 'aa',
    readValue: () => respondLater(() => watchItems.map((item) => ({ ...item }))),
    writeValue: (all) =>
      respondLater(() => {
        watchItems = all;
      }),
    getId: ({ id }) => id,
    getText: ({ text }) => text,
    showValue: (all) => shownLists.push(formatItems(all)),
  });
});

it('adds an entry to the current list, even before the list has been read', async () => {
  const added = addItem('b');
  expect(list.value).toBeUndefined();
  watchItems = parseItems('a, w');
  await respond();
  expect(shownLists.at(-1)).toBe('a, w, b');
  await respond();
  expect([await added, formatItems(watchItems)]).toEqual([true, 'a, w, b']);
});

it('saves a change even if the list is read again in the meantime', async () => {
  const added = addItem('b');
  await waitForUpdates();
  void list.read();
  await respond(3);
  expect([await added, formatItems(watchItems)]).toEqual([true, 'a, b']);
});

it('saves a change that the user makes during a failed refresh, and shows no message', async () => {
  void list.read();
  await respond();
  rejectsRequests = true;
  list.refresh();
  await waitForUpdates();
  const added = addItem('b');
  expect(shownLists.at(-1)).toBe('a, b');
  await respond();
  expect(shownLists.at(-1)).toBe('a, b');
  rejectsRequests = false;
  await respond(2);
  expect([await added, formatItems(watchItems), toasts]).toEqual([true, 'a, b', []]);
});

it('does not overwrite a list that could not be read', async () => {
  rejectsRequests = true;
  const added = addItem('b');
  await respond();
  expect(await added).toBe(false);
  expect([formatItems(watchItems), pendingResponses, toasts]).toEqual(['a', [], ['Syncing failed']]);

  rejectsRequests = false;
  void addItem('c');
  await respond(2);
  expect(formatItems(watchItems)).toBe('a, c');
});

it('sends one list at a time, and the last one includes all changes', async () => {
  void addItem('b');
  await respond();
  void addItem('c');
  void addItem('d');
  expect(shownLists.at(-1)).toBe('a, b, c, d');
  await waitForUpdates();
  expect(pendingResponses).toHaveLength(1);
  await respond();
  expect(formatItems(watchItems)).toBe('a, b');
  await respond(2);
  expect(formatItems(watchItems)).toBe('a, b, c, d');
});

it.each([
  ['rejects it', 'Syncing failed'],
  ['is not connected', 'Please connect the device first'],
])('shows the current list of the watch after a failed change (the watch %s)', async (problem, text) => {
  void list.read();
  await respond();
  isConnected = problem !== 'is not connected';
  const changes = [addItem('b'), addItem('c')];
  expect(shownLists.at(-1)).toBe('a, b, c');
  await respond();
  rejectsRequests = true;
  await respond();
  rejectsRequests = false;
  if (isConnected) watchItems = parseItems('a, w');
  await respond();
  expect(await Promise.all(changes)).toEqual([false, false]);
  expect([shownLists.at(-1), toasts]).toEqual([formatItems(watchItems), [text]]);
});

it('sends nothing if nothing has changed or the change is impossible', async () => {
  const changes = [list.change((all) => all), list.change(() => 'Full')];
  await respond();
  expect([await Promise.all(changes), pendingResponses, toasts]).toEqual([[true, false], [], ['Full']]);
});

it('continues after a timeout, reads the list again after a late response, and shows each error once', async () => {
  const logSpy = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.useFakeTimers();
  const added = addItem('b');
  await jest.advanceTimersByTimeAsync(0);
  pendingResponses.shift()?.();
  await jest.advanceTimersByTimeAsync(40_000);
  expect([await added, toasts]).toEqual([false, ['Syncing failed']]);
  const logLine = 'WatchSetting (sync_alarm_fail): Error: The timeout has expired.';
  expect(logSpy).toHaveBeenCalledWith('CommandFailure', logLine);
  jest.useRealTimers();
  expect(shownLists.at(-1)).toBe('a');
  const [completeWrite] = pendingResponses.splice(0);
  completeWrite?.();
  await respond();
  expect([formatItems(watchItems), shownLists.at(-1)]).toEqual(['a, b', 'a, b']);
  jest.useFakeTimers();
  void addItem('c');
  await jest.advanceTimersByTimeAsync(0);
  pendingResponses.shift()?.();
  await jest.advanceTimersByTimeAsync(40_000);
  jest.useRealTimers();
  isConnected = false;
  rejectsRequests = true;
  await respond(2);
  expect(toasts).toEqual(['Syncing failed', 'Syncing failed']);
});

it.each([
  ['an entry by its ID, even if its text has changed', 'a, b milk', 1, 'b bread, a', 'a'],
  ['an entry by its text if several have the same ID', 'a tea, a milk', 1, 'a milk, b', 'b'],
  ['no other entry with the same ID', 'a tea, a milk', 1, 'a tea', 'a tea'],
  ['one of several equal entries by its position', 'a, a, b, a', 3, 'a, c, a, a', 'a, c, a'],
  ['nothing if the entry no longer exists', 'a, b', 1, 'a, c', 'a, c'],
])('deletes %s', async (_, initialList, index, currentList, result) => {
  watchItems = parseItems(initialList);
  void list.read();
  await respond();
  const entry = list.createEntry(list.value?.[index] as Item);
  watchItems = parseItems(currentList);
  const deleted = list.changeEntry(entry, () => undefined);
  await respond(2);
  const isGone = currentList === result;
  expect([formatItems(watchItems), await deleted, toasts]).toEqual([
    result,
    !isGone,
    isGone ? ['This is no longer on the watch'] : [],
  ]);
});

it.each([
  ['a new entry that the watch has stored', '', 'a, n milk', 'n bread', 'a, n bread'],
  ['a new entry that the watch has not stored', '', 'a', 'n bread', 'a, n bread'],
  [
    'a new entry that equals another one and was not stored',
    '',
    'a, n milk, n milk',
    'n milk',
    'a, n milk, n milk',
  ],
  ['a changed entry that the watch has stored', 'a', 'n milk', 'n bread', 'n bread'],
  ['an entry that was deleted on the watch', 'a', 'w', 'n bread', 'w, n bread'],
])(
  'creates no duplicate after a failed attempt: %s',
  async (_, original, currentList, secondAttempt, result) => {
    void list.read();
    await respond();
    const draft = new EntryDraft(list, original ? list.createEntry(list.value?.[0] as Item) : undefined);
    if (currentList.includes('n milk, n milk')) watchItems = parseItems('a, n milk');
    const first = draft.save(() => parseItems('n milk')[0] as Item);
    await respond();
    rejectsRequests = true;
    await respond();
    rejectsRequests = false;
    await respond();
    expect(await first).toBe(false);

    watchItems = parseItems(currentList);
    void draft.save(() => parseItems(secondAttempt)[0] as Item);
    await respond(2);
    expect(formatItems(watchItems)).toBe(result);
  },
);

it.each([['["a"]'], [['a']], [undefined], [null], ['null']])('parses the response %j as a list', (form) => {
  expect(parseList(form as never)).toEqual(JSON.stringify(form ?? null).includes('a') ? ['a'] : []);
});
