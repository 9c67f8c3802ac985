/*
 * Exercises the syncing of `WatchList` against a simulated watch that is answered by hand. Each
 * read or write of the list queues a callback in `pendingResponses`, and `respond` settles them
 * from the oldest on, so a test decides what happens between a request and its answer. A change
 * that gets through takes two responses, because the list is read again before it is written. The
 * variables below are shared by the tests and reset before each one.
 */
import { Iot } from '../platform/native/Iot';
import { setToastHandler } from '../platform/showToast';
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
    // `rejectsRequests` and `getResponse` are evaluated when the response is given, not when the
    // request is sent. A test can therefore still change the list on the watch while a read is
    // pending.
    pendingResponses.push(() => (rejectsRequests ? reject(new Error('refused')) : resolve(getResponse())));
  });
/**
 * The timer fires after the promise callbacks that are already due, so the list can send its next
 * request first.
 */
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
    // The copies give each read new objects, so entries can be recognised only by key and order,
    // not by identity.
    readValue: () => respondLater(() => watchItems.map((item) => ({ ...item }))),
    writeValue: (all) =>
      respondLater(() => {
        watchItems = all;
      }),
    getKey: ({ id }) => id,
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
  expect([await added, formatItems(watchItems), shownLists.at(-1)]).toEqual([true, 'a, w, b', 'a, w, b']);
});

it('saves a change even if the list is read again in the meantime', async () => {
  const added = addItem('b');
  await waitForUpdates();
  void list.read();
  await respond(3);
  expect([await added, formatItems(watchItems)]).toEqual([true, 'a, b']);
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
  // The write of "a, b" is already under way, so "c" and "d" share one later request, which reads
  // the list again and then writes it.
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
  // The rejected write has queued another read, and "w" proves that the screen shows its result.
  // Without a connection nothing is read, so the last known "a" stays on the screen.
  if (isConnected) watchItems = parseItems('a, w');
  await respond();
  expect(await Promise.all(changes)).toEqual([false, false]);
  expect([shownLists.at(-1), toasts]).toEqual([formatItems(watchItems), [text]]);
});

// An error message leaves the list the same object, so no write follows the read. The request
// itself succeeds, and only the change with the message returns false.
it('sends nothing if nothing has changed or the change is impossible', async () => {
  const changes = [list.change((all) => all), list.change(() => 'Full')];
  await respond();
  expect([await Promise.all(changes), pendingResponses, toasts]).toEqual([[true, false], [], ['Full']]);
});

it('continues after a timeout, and shows each error once', async () => {
  const logSpy = jest.spyOn(Iot.appManager, 'reactLog').mockImplementation();
  jest.useFakeTimers();
  jest.mocked(Iot.devicesManager.isDeviceConnect).mockReturnValueOnce(new Promise(() => {}));
  const addedWithoutResponse = addItem('d');
  await jest.advanceTimersByTimeAsync(20_000);
  expect(toasts.splice(0)).toEqual(['Please connect the device first']);
  expect(await addedWithoutResponse).toBe(false);
  const added = addItem('b');
  await jest.advanceTimersByTimeAsync(0);
  pendingResponses.shift()?.();
  // Covers two timeouts in a row: that of the write, and that of the read queued after it, which
  // fails without a second toast.
  await jest.advanceTimersByTimeAsync(40_000);
  expect([await added, toasts]).toEqual([false, ['Syncing failed']]);
  const logLine = 'WatchSetting (sync_alarm_fail): Error: The timeout has expired.';
  expect(logSpy).toHaveBeenCalledWith('CommandFailure', logLine);
  jest.useRealTimers();
  expect(shownLists.at(-1)).toBe('a');
  // Drops the unanswered requests, so that `respond` reaches those of the new change.
  pendingResponses = [];
  void addItem('c');
  await respond(2);
  expect(formatItems(watchItems)).toBe('a, c');
});

it.each([
  ['an entry by its key, even if its content has changed', 'a, b milk', 1, 'b bread, a', 'a'],
  ['one of several entries with the same key by its position', 'a, a, b, a', 3, 'a, c, a, a', 'a, c, a'],
  ['nothing if the entry no longer exists', 'a, b', 1, 'a, c', 'a, c'],
])('deletes %s', async (_, initialList, index, currentList, result) => {
  watchItems = parseItems(initialList);
  void list.read();
  await respond();
  // This must be the object from the shown list, because its position among equal keys is found by
  // identity. In the second case it is the third "a", so the third "a" of "a, c, a, a" is deleted.
  const item = list.value?.[index] as Item;
  watchItems = parseItems(currentList);
  const deleted = list.changeEntry(item, () => undefined);
  await respond(2);
  const isGone = currentList === result;
  expect([formatItems(watchItems), await deleted, toasts]).toEqual([
    result,
    !isGone,
    isGone ? ['This is no longer on the watch'] : [],
  ]);
});

it.each([
  ['a new entry', undefined, 'a', 'a, n milk'],
  [
    'a new entry that the watch has stored before, although its response was lost',
    undefined,
    'a, n',
    'a, n milk',
  ],
  ['an edited entry', 0, 'b, a', 'b, n milk'],
  [
    'an edited entry that the watch has stored before, although its response was lost',
    0,
    'n, b',
    'n milk, b',
  ],
  ['an edited entry that was deleted on the watch', 0, 'b', 'b, n milk'],
])('saves %s', async (_, editedIndex, currentList, result) => {
  void list.read();
  await respond();
  const editedItem = editedIndex === undefined ? undefined : list.value?.[editedIndex];
  watchItems = parseItems(currentList);
  const newItem = { id: 'n', text: 'milk' };
  // The edited entry is looked for first, then one with the key "n", and the item is appended only
  // if both are missing. With "n, b" the edited "a" is gone, so "n" is replaced, which gives "n
  // milk, b".
  const saved = list.saveEntry(newItem, editedItem, (items) => [...items, newItem]);
  await respond(2);
  expect([await saved, formatItems(watchItems)]).toEqual([true, result]);
});

it.each([['["a"]'], [['a']], [undefined], [null], ['null']])('parses the response %j as a list', (form) => {
  // Only the first two forms contain an "a"; the others must give an empty list.
  expect(parseList(form as never)).toEqual(JSON.stringify(form ?? null).includes('a') ? ['a'] : []);
});
