/*
 * Tests the contact and quick reply screens together with the screens they open, against a
 * simulated watch. Each test starts with three contacts and three replies on the watch. Navigation
 * is simulated: a tap records the call to navigate, and `openNextScreen` then renders the target
 * from the same navigation object, so the callbacks lead back to the first screen. Results are
 * checked twice where it matters, in the text on the screen and in the lists read back from the
 * watch.
 */
import { cleanup, fireEvent, screen } from '@testing-library/react';
import {
  advanceTime,
  enterText,
  findElement,
  getScreenText,
  openNextScreen,
  renderScreen,
  tap,
} from '../../app/navigation/screenTesting';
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
import { ContactsListScreenView } from './ContactsListScreenView';
import { ContactsListSearchScreenView } from './ContactsListSearchScreenView';
import { CreateNewQuickReplyView } from './CreateNewQuickReplyView';
import { _getIdleId } from './QuickReplyScreen';
import { QuickReplyScreenView } from './QuickReplyScreenView';

const { mac, pid } = OTHER_WATCH;
/**
 * Asks the watch and not the screen, so a change that was only displayed doesn't pass for a saved
 * one.
 */
const getNamesOnWatch = async () =>
  (JSON.parse(await Iot.devicesManager.getContacts(mac)) as WatchContactRecord[]).map(
    ({ contactName }) => contactName,
  );

/**
 * The name is derived from the number, spaces included, so entries with equal numbers can still be
 * told apart: "1 2" is called "N1 2", and "12" is called "N12".
 */
const createContacts = (...numbers: string[]) =>
  numbers.map((contactNumber) => ({ contactName: `N${contactNumber}`, contactNumber }));

beforeEach(async () => {
  jest.useFakeTimers();
  globalThis.fetch = new FakeWatchCloud().fetch as never;
  await resetWatches();
  await addConnectedWatch(OTHER_WATCH);
  // "1 2" and "12" are the same number apart from the space. They count as one contact, but the
  // watch holds two entries.
  await Iot.devicesManager.setContacts(mac, createContacts('1 2', '12', '3'));
  await Iot.devicesManager.setQuickReply(
    mac,
    ['OK', 'On my way', 'Call you later'].map((replyMsg, id) => ({ id, replyMsg })),
  );
});
// A failing command must not last beyond its test, or the writes in the next `beforeEach` could
// fail.
afterEach(() => pressControl('Phone settings', 'Command that fails', 'none'));

async function openContacts() {
  const navigation = renderScreen(ContactsListScreenView, { mac, pid, userId: '7' });
  await advanceTime();
  return navigation;
}

/**
 * Needs the navigation object of the open contact list, because the tap on "Add" records there
 * which screen comes next and with which params.
 */
async function openContactPicker(navigation: Awaited<ReturnType<typeof openContacts>>) {
  await tap('Add');
  await openNextScreen(ContactsListSearchScreenView, navigation);
  await advanceTime();
}

/**
 * Hidden checkboxes are included. The text joins name and number without a space, so "N1 2" with
 * the number 12 reads "N1 212".
 */
const getSelectedRows = () =>
  screen.queryAllByRole('checkbox', { checked: true, hidden: true }).map(({ textContent }) => textContent);

const NOTE =
  'You can add up to 30 contacts. The contacts you set up will be automatically synced to your device.';
/**
 * The first number was stored as "1 2", but the list shows it without the space.
 */
const LIST_TEXT = `Contacts settings | Edit | N1 2 | 12 | N12 | 12 | N3 | 3 | ${NOTE} | Add`;

it('deletes all contacts that have the selected number', async () => {
  await openContacts();
  expect(getScreenText()).toBe(LIST_TEXT);
  // Confirming ends the editing and drops the selection, so the next "Edit" starts with nothing
  // selected.
  await tap('Edit', 'N12', 'CONFIRM', 'Edit');
  expect(getSelectedRows()).toEqual([]);
  await tap('N12');
  // One tap selects both entries, since the selection goes by number and not by name.
  expect(getSelectedRows()).toEqual(['N1 212', 'N1212']);
  await tap('Delete');
  expect(getScreenText()).toBe('Delete the selected contact? | NO | YES');
  // Declining deletes nothing but keeps the selection, so "Delete" can be tapped again without
  // selecting anew.
  await tap('NO');
  expect(await getNamesOnWatch()).toEqual(['N1 2', 'N12', 'N3']);
  await tap('Delete', 'YES');
  expect(await getNamesOnWatch()).toEqual(['N3']);
  expect(getScreenText()).toBe(`Contacts settings | Edit | N3 | 3 | ${NOTE} | Add`);
});

it('shows the contacts again if the watch does not delete them', async () => {
  await openContacts();
  pressControl('Phone settings', 'Command that fails', 'setContacts');
  // The first tap on "All" selects each contact, the second one clears the selection.
  await tap('Edit', 'All', 'All');
  expect(getSelectedRows()).toEqual([]);
  await tap('All', 'Delete', 'YES');
  expect(getScreenText()).toBe(`${LIST_TEXT} | Syncing failed`);
});

it('adds contacts to those on the watch, even if reading them failed at first', async () => {
  pressControl('Phone settings', 'Command that fails', 'getContacts');
  const navigation = await openContacts();
  expect(getScreenText()).toBe(
    'Contacts settings | Operation failed. Please try again. | Add | Failed to get contacts',
  );
  // Adding has to work from a list that was never shown. The three contacts on the watch must
  // still be there afterwards, and not be overwritten by the new ones.
  pressControl('Phone settings', 'Command that fails', 'none');
  await openContactPicker(navigation);
  // The watch can't store the complete second name.
  await tap('Mum', 'Greta Lindqvist-Montgomery of the Rowing Club', 'CONFIRM');
  // The long name is cut to 24 characters.
  expect(await getNamesOnWatch()).toEqual(['N1 2', 'N12', 'N3', 'Mum', 'Greta Lindqvist-Montgome']);
  expect(getScreenText()).toContain(
    'N3 | 3 | Mum | +447700900110 | Greta Lindqvist-Montgome | +447700900077 |',
  );

  await openContactPicker(navigation);
  expect(getScreenText()).toContain('| Ben |');
  // Contacts that are already on the watch are no longer offered.
  expect(getScreenText()).not.toContain('| Mum |');
  // Checking the name is not essential: if that command fails, the contact is still added.
  pressControl('Phone settings', 'Command that fails', 'checkContactName');
  await tap('Ben', 'CONFIRM');
  expect((await getNamesOnWatch()).at(-1)).toBe('Ben');
});

it('limits the selection to the space on the watch', async () => {
  // With 29 of 30 places taken, there is room for one more. The second tap is refused with a
  // message, and the first selection stays.
  const numbers = Array.from({ length: 29 }, (_, index) => `${index}`);
  await Iot.devicesManager.setContacts(mac, createContacts(...numbers));
  await openContactPicker(await openContacts());
  await tap('Ben', 'Mum');
  expect(getScreenText()).toContain('You can only add up to 30 contacts');
  expect(getSelectedRows()).toEqual(['Ben+442079460022']);
  await tap('CONFIRM');
  expect((await getNamesOnWatch()).slice(28)).toEqual(['N28', 'Ben']);
});

it('finds a contact by name or number, regardless of case and spaces', async () => {
  await openContactPicker(await openContacts());
  expect(getScreenText()).toMatch(/^Add contacts \| Search \| Amara Osei \| .* \| Work \| 02079460132$/);
  // Spaces around and inside the text are ignored, and part of a number is enough: "7700 900110"
  // is found within +447700900110.
  for (const text of ['Mum', 'mum', 'MUM', ' Mum ', '7700 900110', '7700900110', '447 700 900 110']) {
    await enterText(text, 'Search');
    expect(getScreenText()).toBe(`Add contacts | ${text} | Mum | +447700900110`);
  }
  // The text must occur in the name, and not the other way round, so "Mummy" doesn't find "Mum".
  await enterText('Mummy', 'Search');
  expect(getScreenText()).toBe('Add contacts | Mummy | No result');
});

it('adds contacts that the user has found with several searches', async () => {
  await openContactPicker(await openContacts());
  await enterText('mum', 'Search');
  await tap('Mum');
  expect(getScreenText()).toBe('Add contacts | mum | Mum | +447700900110');
  // The second search hides Mum from the results, but she has to stay selected.
  await enterText('osei', 'Search');
  await tap('Amara Osei', 'CONFIRM');
  expect((await getNamesOnWatch()).slice(3)).toEqual(['Mum', 'Amara Osei']);
});

// The IDs may have gaps and come in any order: with 5 and 0 in use, the next one is 1. With 0 to 9
// in use, the result is -1.
it.each([
  [[], 0],
  [[0, 1, 3], 2],
  [[5, 0], 1],
  [[0, 1, 2, 3, 4, 5, 6, 7, 8, 9], -1],
])('with the IDs %j in use, the first free one is %s', (ids, expected) => {
  expect(_getIdleId(ids.map((id) => ({ id, replyMsg: '' })))).toBe(expected);
});

it('says that there are no contacts or replies yet', async () => {
  await Iot.devicesManager.setContacts(mac, []);
  await openContacts();
  expect(getScreenText()).toMatch(/^Contacts settings \| No contacts \| Set up frequent contacts .* \| Add$/);
  // Removes the contact screen, as `getScreenText` would otherwise find the text of both.
  cleanup();
  await Iot.devicesManager.setQuickReply(mac, []);
  renderScreen(QuickReplyScreenView, { mac, pid, userId: '7' });
  await advanceTime();
  expect(getScreenText()).toBe('QUICK REPLY | EMPTY | Add quick reply');
});

const openReplies = async () => {
  const navigation = renderScreen(QuickReplyScreenView, { mac, pid, userId: '7' });
  await advanceTime();
  expect(getScreenText()).toBe('QUICK REPLY | OK | On my way | Call you later | Add quick reply');
  return navigation;
};

it('changes or deletes the reply that the user has tapped', async () => {
  const navigation = await openReplies();
  await tap('On my way');
  await openNextScreen(CreateNewQuickReplyView, navigation);
  expect(getScreenText()).toBe('Edit quick reply | On my way | CONFIRM');
  await enterText('Nearly there');
  await tap('BACK');
  // Going back with an edited text asks first. "NO" returns to the text, which can then still be
  // confirmed.
  expect(getScreenText()).toBe('Are you sure you want to discard your changes? | NO | YES');
  await tap('NO', 'CONFIRM');
  expect(getScreenText()).toBe('QUICK REPLY | OK | Nearly there | Call you later | Add quick reply');

  await tap('Call you later');
  await openNextScreen(CreateNewQuickReplyView, navigation);
  await tap('Delete');
  expect(getScreenText()).toBe('Are you sure you want to delete this quick reply? | NO | YES');
  await tap('NO', 'Delete', 'YES');
  expect(getScreenText()).toBe('QUICK REPLY | OK | Nearly there | Add quick reply');
  // The edited reply keeps its ID 1, and deleting the last one doesn't renumber the others.
  expect(await Iot.devicesManager.getQuickReplies(mac)).toBe(
    '[{"id":0,"replyMsg":"OK"},{"id":1,"replyMsg":"Nearly there"}]',
  );
});

it('limits the number of replies and their length', async () => {
  // Nine replies leave one slot, so the first addition succeeds and the next one is refused.
  const replies = Array.from({ length: 9 }, (_, id) => ({ id, replyMsg: `Reply ${id}` }));
  await Iot.devicesManager.setQuickReply(mac, replies);
  const navigation = renderScreen(QuickReplyScreenView, { mac, pid, userId: '7' });
  await advanceTime();
  await tap('Add quick reply');
  const { pop } = await openNextScreen(CreateNewQuickReplyView, navigation);
  // A reply of spaces alone can't be confirmed, so the screen stays open.
  await enterText(' ');
  await tap('CONFIRM');
  expect(pop).not.toHaveBeenCalled();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').maxLength).toBe(140);
  for (const length of [139, 140]) {
    await enterText('a'.repeat(length));
    // The hint appears only when the limit is reached: not at 139 characters, but at 140.
    expect(getScreenText().includes('Up to 140 characters')).toBe(length === 140);
  }
  await tap('CONFIRM');
  expect(pop).toHaveBeenCalledTimes(1);
  await tap('Add quick reply');
  expect(getScreenText()).toMatch(/ \| You can only create up to ten quick replies$/);
  // The full list is noticed before navigating, so the one call is that of the first addition.
  expect(navigation.navigate).toHaveBeenCalledTimes(1);
});

/** Taps the button that a swipe reveals behind the reply. */
async function deleteReply(text: string): Promise<void> {
  // The button behind the row is hidden from assistive technology, so it is looked up through the
  // element labelled with the reply's text.
  const row = findElement(`Delete: ${text}`).parentElement;
  fireEvent.click(row?.querySelector('[aria-hidden] [role=button]') as Element);
  await advanceTime();
}

it('keeps the replies if the watch is out of range', async () => {
  const navigation = await openReplies();
  await deleteReply('OK');
  await tap('Add quick reply');
  await openNextScreen(CreateNewQuickReplyView, navigation);
  expect(getScreenText()).toBe(
    'Add quick reply | Up to 140 characters, only ordinary text and symbols are supported. | CONFIRM',
  );
  await enterText('Later');
  await tap('CONFIRM');
  const expectedText = 'QUICK REPLY | On my way | Call you later | Later | Add quick reply';
  expect(getScreenText()).toBe(expectedText);
  // The new reply has the slot of the deleted one.
  const repliesOnWatch = JSON.parse((await Iot.devicesManager.getQuickReplies(mac)) as string);
  expect(repliesOnWatch).toContainEqual({ id: 0, replyMsg: 'Later' });

  // The deletion can't reach the watch, so the reply has to remain in the list, and a message says
  // why.
  pressOnWatch(OTHER_WATCH, 'In range', 'off');
  await deleteReply('On my way');
  expect(getScreenText()).toBe(`${expectedText} | Please connect the device first`);
});
