import { onAnnouncement } from '../platform/announce';
import { Iot } from '../platform/native/Iot';
import { WatchList } from './WatchList';

/** Answers when the test says so. */
let onWatch: string[];
let waiting: (() => void)[];
let isConnected: boolean;
let refuses: boolean;

let shown: string[][];
let told: string[];
let list: WatchList<string>;

const later = <Answer>(answer: () => Answer) =>
  new Promise<Answer>((resolve, reject) => {
    waiting.push(() => (refuses ? reject(new Error('refused')) : resolve(answer())));
  });
/** The watch gives its next answer. */
const answer = async () => {
  await settle();
  waiting.shift()?.();
  await settle();
};
const settle = () => new Promise((done) => setTimeout(done));
const add = (item: string) => list.change((items) => [...items, item]);

beforeEach(() => {
  onWatch = ['a'];
  waiting = [];
  isConnected = true;
  refuses = false;
  shown = [];
  told = [];
  onAnnouncement((text) => told.push(text));
  jest.spyOn(Iot.devicesManager, 'isDeviceConnect').mockImplementation(async () => isConnected);
  list = new WatchList<string>({
    mac: 'aa',
    read: () => later(() => JSON.stringify(onWatch)),
    write: (items) =>
      later(() => {
        onWatch = items;
      }),
    show: (items) => shown.push(items),
  });
});

it('adds to what the watch holds, even before it has told', async () => {
  void list.read();
  const added = add('b');
  expect(list.value).toBeUndefined();
  await answer();
  expect(shown.at(-1)).toEqual(['a', 'b']);
  await answer();
  expect(await added).toBe(true);
  expect(onWatch).toEqual(['a', 'b']);
});

it('takes a change although the watch is asked anew during its answer', async () => {
  const added = add('b');
  await settle();
  void list.read();
  await answer();
  await answer();
  await answer();
  expect(await added).toBe(true);
  expect(onWatch).toEqual(['a', 'b']);
});

it('writes nothing over a list that it could not read', async () => {
  refuses = true;
  const added = add('b');
  await answer();
  expect(await added).toBe(false);
  expect([onWatch, waiting, told]).toEqual([['a'], [], ['Syncing failed']]);

  refuses = false;
  void add('c');
  await answer();
  await answer();
  expect(onWatch).toEqual(['a', 'c']);
});

it('writes one list after the other, the last with every change', async () => {
  void list.read();
  await answer();
  void add('b');
  await settle();
  void add('c');
  void add('d');
  expect(shown.at(-1)).toEqual(['a', 'b', 'c', 'd']);
  await settle();
  expect(waiting).toHaveLength(1);
  await answer();
  expect(onWatch).toEqual(['a', 'b']);
  await answer();
  expect(onWatch).toEqual(['a', 'b', 'c', 'd']);
});

it.each([
  ['refuses', 'Syncing failed'],
  ['is away', 'Please connect the device first'],
])('shows what the watch has when it %s', async (how, text) => {
  void list.read();
  await answer();
  refuses = how === 'refuses';
  isConnected = how !== 'is away';
  const changes = [add('b'), add('c')];
  expect(shown.at(-1)).toEqual(['a', 'b', 'c']);
  await answer();
  refuses = false;
  onWatch = how === 'refuses' ? ['a', 'from the watch'] : onWatch;
  await answer();
  expect(await Promise.all(changes)).toEqual([false, false]);
  expect([shown.at(-1), told]).toEqual([onWatch, [text]]);
});

it('writes nothing when the change changes nothing', async () => {
  void list.read();
  await answer();
  expect(await list.change((items) => items)).toBe(true);
  expect(waiting).toHaveLength(0);
});

it('goes on without a watch that never answers', async () => {
  jest.useFakeTimers();
  const added = add('b');
  await jest.advanceTimersByTimeAsync(20_000);
  expect([await added, told]).toEqual([false, ['Syncing failed']]);
  jest.useRealTimers();
  waiting = [];
  void add('c');
  await answer();
  await answer();
  expect(onWatch).toEqual(['a', 'c']);
});
