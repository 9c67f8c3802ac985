import { Iot } from '../platform/native/Iot';
import { setToastHandler } from '../platform/showToast';
import { EntryDraft } from './EntryDraft';
import { listIn, WatchList } from './WatchList';

interface Item {
  id: string;
  text?: string;
}

/** Answers when the test says so. */
let onWatch: Item[];
let waiting: (() => void)[];
let isConnected: boolean;
let refuses: boolean;

let shown: string[];
let told: string[];
let list: WatchList<Item>;

/** "a" is an entry by that number; "a milk" says something, too. */
const items = (text: string): Item[] =>
  text ? text.split(', ').map((entry) => ({ id: entry.charAt(0), text: entry.slice(2) })) : [];
const inWords = (all: readonly Item[] = []) => all.map(({ id, text }) => `${id} ${text}`.trim()).join(', ');

const later = <Answer>(answer: () => Answer) =>
  new Promise<Answer>((resolve, reject) => {
    waiting.push(() => (refuses ? reject(new Error('refused')) : resolve(answer())));
  });
const settle = () => new Promise((done) => setTimeout(done));
/** The watch gives its next answers. */
const answer = async (count = 1) => {
  await settle();
  for (let given = 0; given < count; given++) {
    waiting.shift()?.();
    await settle();
  }
};
const add = (text: string) => list.change((all) => [...all, ...items(text)]);

beforeEach(() => {
  onWatch = items('a');
  waiting = [];
  isConnected = true;
  refuses = false;
  shown = [];
  told = [];
  setToastHandler((text) => told.push(text));
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockImplementation(async () => isConnected);
  list = new WatchList<Item>({
    mac: 'aa',
    read: () => later(() => onWatch.map((item) => ({ ...item }))),
    write: (all) =>
      later(() => {
        onWatch = all;
      }),
    idOf: ({ id }) => id,
    textOf: ({ text }) => text,
    show: (all) => shown.push(inWords(all)),
  });
});

it('adds to what the watch holds by then, also before it has told', async () => {
  const added = add('b');
  expect(list.value).toBeUndefined();
  onWatch = items('a, w');
  await answer();
  expect(shown.at(-1)).toBe('a, w, b');
  await answer();
  expect([await added, inWords(onWatch)]).toEqual([true, 'a, w, b']);
});

it('takes a change although the watch is asked anew during its answer', async () => {
  const added = add('b');
  await settle();
  void list.read();
  await answer(3);
  expect([await added, inWords(onWatch)]).toEqual([true, 'a, b']);
});

it('writes nothing over a list that it could not read', async () => {
  refuses = true;
  const added = add('b');
  await answer();
  expect(await added).toBe(false);
  expect([inWords(onWatch), waiting, told]).toEqual(['a', [], ['Syncing failed']]);

  refuses = false;
  void add('c');
  await answer(2);
  expect(inWords(onWatch)).toBe('a, c');
});

it('writes one list after the other, the last with every change', async () => {
  void add('b');
  await answer();
  void add('c');
  void add('d');
  expect(shown.at(-1)).toBe('a, b, c, d');
  await settle();
  expect(waiting).toHaveLength(1);
  await answer();
  expect(inWords(onWatch)).toBe('a, b');
  await answer(2);
  expect(inWords(onWatch)).toBe('a, b, c, d');
});

it.each([
  ['refuses', 'Syncing failed'],
  ['is away', 'Please connect the device first'],
])('shows what the watch has when it %s', async (how, text) => {
  void list.read();
  await answer();
  isConnected = how !== 'is away';
  const changes = [add('b'), add('c')];
  expect(shown.at(-1)).toBe('a, b, c');
  await answer();
  refuses = true;
  await answer();
  refuses = false;
  if (isConnected) onWatch = items('a, w');
  await answer();
  expect(await Promise.all(changes)).toEqual([false, false]);
  expect([shown.at(-1), told]).toEqual([inWords(onWatch), [text]]);
});

it('writes nothing when the change changes nothing, or is not possible any more', async () => {
  const changes = [list.change((all) => all), list.change(() => 'Full')];
  await answer();
  expect([await Promise.all(changes), waiting, told]).toEqual([[true, false], [], ['Full']]);
});

it('goes on without a watch that never answers, asks anew once it does, and tells of nothing twice', async () => {
  jest.useFakeTimers();
  const added = add('b');
  await jest.advanceTimersByTimeAsync(0);
  waiting.shift()?.();
  await jest.advanceTimersByTimeAsync(40_000);
  expect([await added, told]).toEqual([false, ['Syncing failed']]);
  jest.useRealTimers();
  expect(shown.at(-1)).toBe('a');
  const [write] = waiting.splice(0);
  write?.();
  await answer();
  expect([inWords(onWatch), shown.at(-1)]).toEqual(['a, b', 'a, b']);
  jest.useFakeTimers();
  void add('c');
  await jest.advanceTimersByTimeAsync(0);
  waiting.shift()?.();
  await jest.advanceTimersByTimeAsync(40_000);
  jest.useRealTimers();
  isConnected = false;
  refuses = true;
  await answer(2);
  expect(told).toEqual(['Syncing failed', 'Syncing failed']);
});

it.each([
  ['one by its number, whatever it says by now', 'a, b milk', 1, 'b bread, a', 'a'],
  ['one of several with a number by what it says', 'a tea, a milk', 1, 'a milk, b', 'b'],
  ['not another one that has the number, too', 'a tea, a milk', 1, 'a tea', 'a tea'],
  ['equal ones by their order', 'a, a, b, a', 3, 'a, c, a, a', 'a, c, a'],
  ['none that is gone', 'a, b', 1, 'a, c', 'a, c'],
])('deletes %s', async (_, before, place, meanwhile, left) => {
  onWatch = items(before);
  void list.read();
  await answer();
  const entry = list.entry(list.value?.[place] as Item);
  onWatch = items(meanwhile);
  const deleted = list.changeEntry(entry, () => undefined);
  await answer(2);
  const isGone = meanwhile === left;
  expect([inWords(onWatch), await deleted, told]).toEqual([
    left,
    !isGone,
    isGone ? ['This is no longer on the watch'] : [],
  ]);
});

it.each([
  ['a new one that has arrived', '', 'a, n milk', 'n bread', 'a, n bread'],
  ['a new one that has not', '', 'a', 'n bread', 'a, n bread'],
  [
    'one that looks like another, and has not arrived',
    '',
    'a, n milk, n milk',
    'n milk',
    'a, n milk, n milk',
  ],
  ['a changed one that has arrived', 'a', 'n milk', 'n bread', 'n bread'],
  ['one that its wearer has deleted', 'a', 'w', 'n bread', 'w, n bread'],
])('saves once what was refused before: %s', async (_, original, meanwhile, second, left) => {
  void list.read();
  await answer();
  const draft = new EntryDraft(list, original ? list.entry(list.value?.[0] as Item) : undefined);
  if (meanwhile.includes('n milk, n milk')) onWatch = items('a, n milk');
  const first = draft.save(() => items('n milk')[0] as Item);
  await answer();
  refuses = true;
  await answer();
  refuses = false;
  await answer();
  expect(await first).toBe(false);

  onWatch = items(meanwhile);
  void draft.save(() => items(second)[0] as Item);
  await answer(2);
  expect(inWords(onWatch)).toBe(left);
});

it.each([['["a"]'], [['a']], [undefined], [null], ['null']])('reads the answer %j as a list', (form) => {
  expect(listIn(form as never)).toEqual(JSON.stringify(form ?? null).includes('a') ? ['a'] : []);
});
