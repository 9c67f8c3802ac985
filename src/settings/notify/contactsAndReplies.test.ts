import { createTestNavigation } from '../../app/navigation/testing';
import { onToast } from '../../app/widgets/testing';
import {
  addConnectedWatch,
  FakeWatchCloud,
  OTHER_WATCH,
  pressControl,
  pressOnWatch,
  resetWatches,
} from '../../device/testing';
import { Iot } from '../../platform/native/Iot';
import type { WatchContactRecord } from '../../platform/native/watchLists';
import { ContactsListScreen } from './ContactsListScreen';
import { ContactsListSearchScreen } from './ContactsListSearchScreen';
import type { CreateNewQuickReplyParams } from './CreateNewQuickReply';
import { _getIdleId, QuickReplyScreen } from './QuickReplyScreen';

const { mac, pid } = OTHER_WATCH;
const toasts: string[] = [];
const advanceTime = (ms: number) => jest.advanceTimersByTimeAsync(ms);
const getWatchContacts = async () =>
  JSON.parse(await Iot.devicesManager.getContacts(mac)) as WatchContactRecord[];
const getNames = (contacts: readonly WatchContactRecord[] = []) =>
  contacts.map(({ contactName }) => contactName);

const createContacts = (...numbers: string[]) =>
  numbers.map((contactNumber) => ({ contactName: `N${contactNumber}`, contactNumber }));

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
  await Iot.devicesManager.setContacts(mac, createContacts('1 2', '12', '3'));
  toasts.length = 0;
  onToast((text) => toasts.push(text));
});
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

async function openContacts() {
  const navigation = createTestNavigation({ mac, pid, userId: '7' });
  const screen = new ContactsListScreen(navigation as never);
  screen.onMount();
  await advanceTime(1000);
  return { screen, navigation };
}

async function openContactPicker({ screen, navigation }: Awaited<ReturnType<typeof openContacts>>) {
  await screen._onAddContactsClick();
  const [, params] = navigation.navigate.mock.lastCall ?? [];
  const pickerNavigation = createTestNavigation(params as Record<string, unknown>);
  const contactPicker = new ContactsListSearchScreen(pickerNavigation as never);
  contactPicker.onMount();
  await advanceTime(1000);
  const selectContacts = (...names: string[]) => {
    for (const contact of contactPicker.state.searchRecords) {
      if (names.includes(contact.contactName)) contactPicker._onContactsItemClick(contact);
    }
  };
  const confirmSelection = async () => {
    (pickerNavigation.params.setContacts as () => void)();
    await advanceTime(2000);
  };
  return { contactPicker, selectContacts, confirmSelection };
}

it('deletes all contacts that have the selected number', async () => {
  const { screen } = await openContacts();
  screen._onEditContactsClick();
  screen._onContactsItemClick(screen.state.contactsList?.[1] as WatchContactRecord);
  screen._onDeleteContactsClick();
  await advanceTime(1000);
  expect([getNames(await getWatchContacts()), getNames(screen.state.contactsList)]).toEqual([['N3'], ['N3']]);
});

it('shows the contacts again if the watch does not delete them', async () => {
  const { screen } = await openContacts();
  pressControl('Phone settings', 'Command that fails', 'setContacts');
  screen._onSelectAllClick();
  screen._onDeleteContactsClick();
  await advanceTime(1000);
  expect([toasts, getNames(screen.state.contactsList)]).toEqual([['Syncing failed'], ['N1 2', 'N12', 'N3']]);
});

it('adds contacts to those on the watch, even if reading them failed at first', async () => {
  pressControl('Phone settings', 'Command that fails', 'getContacts');
  const openedContacts = await openContacts();
  expect([toasts, openedContacts.screen.state.contactsList]).toEqual([['Failed to get contacts'], undefined]);
  pressControl('Phone settings', 'Command that fails', 'none');
  const pickerPromise = openContactPicker(openedContacts);
  await advanceTime(2000);
  const { selectContacts, confirmSelection } = await pickerPromise;
  selectContacts('Mum', 'Ben');
  await confirmSelection();
  expect(getNames(await getWatchContacts())).toEqual(['N1 2', 'N12', 'N3', 'Ben', 'Mum']);
  expect(getNames(openedContacts.screen.state.contactsList)).toHaveLength(5);
});

it('limits the selection to the space on the watch', async () => {
  await Iot.devicesManager.setContacts(
    mac,
    createContacts(...Array.from({ length: 29 }, (_, index) => `${index}`)),
  );
  const { contactPicker, selectContacts } = await openContactPicker(await openContacts());
  selectContacts('Ben', 'Mum');
  expect([getNames(contactPicker.state.selectedContacts), toasts]).toEqual([
    ['Ben'],
    ['You can only add up to 30 contacts'],
  ]);
});

it.each(['Mum', 'mum', 'MUM', ' Mum ', '7700 900110', '7700900110', '447 700 900 110'])(
  'finds a contact by name or number, regardless of case and spaces: %j',
  async (searchText) => {
    const { contactPicker } = await openContactPicker(await openContacts());
    contactPicker._onStartSearch(searchText);
    expect(getNames(contactPicker.state.searchRecords)).toEqual(['Mum']);
  },
);

it.each([
  [[], 0],
  [[0, 1, 3], 2],
  [[5, 0], 1],
  [[0, 1, 2, 3, 4, 5, 6, 7, 8, 9], -1],
])('with the IDs %j in use, the first free one is %s', (ids, expected) => {
  expect(_getIdleId(ids.map((id) => ({ id, replyMsg: '' })))).toBe(expected);
});

it('keeps the replies if the watch is out of range', async () => {
  const navigation = createTestNavigation({ mac, pid, userId: '7' });
  const screen = new QuickReplyScreen(navigation as never);
  screen.onMount();
  await advanceTime(1000);
  const [first, second, third] = screen.state.replyDataList ?? [];
  screen.onDelete(first as never);
  await advanceTime(1000);
  await screen.addReply();
  const [, editor] = navigation.navigate.mock.lastCall ?? [];
  const { id, createQuickReplyCallback } = editor as Extract<CreateNewQuickReplyParams, { isCreate: true }>;
  void createQuickReplyCallback({ id, replyMsg: 'Later' });
  await advanceTime(1000);
  const expectedReplies = [second, third, { id: 0, replyMsg: 'Later' }];
  expect(screen.state.replyDataList).toEqual(expectedReplies);

  pressOnWatch(OTHER_WATCH, 'In range', 'off');
  screen.onDelete(second as never);
  await advanceTime(1000);
  expect([screen.state.replyDataList, toasts]).toEqual([
    expectedReplies,
    ['Please connect the device first'],
  ]);
});
